import { Component, computed, effect, inject, output, signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { ApiErrorBody } from '@app/core/api/api.types';
import { AuthService } from '@app/core/auth/auth.service';
import { isSilent } from '@app/core/api/silent-errors';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { TemplatesService } from '@app/documents/templates.service';
import type { CancelPlanResult, PaymentTemplate, TemplateStatus } from '@app/documents/templates.types';
import { AlertsService } from '@app/shared/components/alerts/alerts.service';
import type { AlertOptions } from '@app/shared/components/alerts/alerts.types';
import { LoaderControlService } from '@app/shared/components/loader/loader-control.service';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { TruncateWordsPipe } from '@app/shared/pipes/truncate-words.pipe';
import { ScrollRowComponent } from '../scroll-row.component';
import { TemplateIconPipe } from './template-icon.pipe';

const badges: Partial<Record<TemplateStatus, string>> = { planed: 'replay', error: 'error2' };

/** The customer's favourite payments in one row, one tap away. It stands on the green band of its page. */
@Component({
  selector: 'app-templates-slider',
  imports: [LoaderComponent, ScrollRowComponent, SvgIconComponent, TemplateIconPipe, TruncateWordsPipe],
  templateUrl: './templates-slider.component.html',
  styleUrl: './templates-slider.component.css',
})
export class TemplatesSliderComponent {
  readonly #alerts = inject(AlertsService);
  readonly #auth = inject(AuthService);
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(TemplatesService);
  readonly #here = untilLeft();

  /** The customer has none. */
  readonly noTemplates = output<void>();

  readonly #loadFailed = signal(false);
  readonly #changing = signal(false);

  protected readonly badges = badges;
  protected readonly templates = toSignal(this.#service.templates$);
  protected readonly failed = computed(() => !this.templates() && this.#loadFailed());
  protected readonly loading = computed(() => this.#changing() || !(this.templates() || this.failed()));
  readonly empty = computed(() => this.templates()?.length === 0);

  constructor() {
    effect(() => {
      const templates = this.templates();
      untracked(() => {
        if (!templates) void this.load();
        else if (this.empty()) this.noTemplates.emit();
      });
    });
  }

  protected goMakePayment(template: PaymentTemplate): void {
    if (template.status === 'error') void this.#alerts.showAlert(this.generateErrorAlert(template));
    else void this.#service.goMakePaymentOnTemplate(template);
  }

  generateErrorAlert({ id, errorMessage }: PaymentTemplate): AlertOptions {
    const failure = 'В результате выполнения регулярного платёжа произошла ошибка';
    return {
      header: 'Внимание!',
      message: `${failure}${errorMessage ? `:\n\n${errorMessage}` : '.'}\n\nРегулярный платёж приостановлен.`,
      cssClass: 'inverted-accent',
      buttons: [
        { text: 'Отменить', handler: () => void this.cancelPlanTemplate(id) },
        { text: 'Возобновить', handler: () => void this.resumePlanTemplate(id) },
      ],
    };
  }

  async cancelPlanTemplate(id: string): Promise<void> {
    try {
      const answer = await this.#change(this.#service.cancelPlanTemplate(id));
      if (answer.result) await this.#loader.showToast('Регулярный платёж успешно отменён!', 3000, 'success');
      else await this.errorHandler(answer);
    } catch (error) {
      if (isSilent(error)) return;
      await this.#alerts.showAlert({ header: 'Ошибка', subHeader: 'Ошибка сервера', buttons: [okCyrillicSmall] });
    }
  }

  /** The customer enters the plan anew. */
  async resumePlanTemplate(id: string): Promise<void> {
    try {
      const data = await this.#change(this.#service.resumePlanTemplateWithError(id));
      await this.#navigation.forward('favourites/plan', { id, resumeMode: true, data });
    } catch (error) {
      if (!isSilent(error)) await this.errorHandler(error as CancelPlanResult | ApiErrorBody | null);
    }
  }

  /** Only a signed-in customer's: after a sign-out the list would be kept for the next one. */
  protected async load(): Promise<void> {
    if (!this.#auth.checkUserLogon()) return;
    this.#loadFailed.set(false);
    await this.#service.loadTemplates().catch(() => this.#loadFailed.set(true));
  }

  async #change<T>(request: Promise<T>): Promise<T> {
    this.#changing.set(true);
    try {
      return await this.#here(request);
    } finally {
      this.#changing.set(false);
    }
  }

  errorHandler(refusal: { errorText?: unknown; error?: { errorText?: unknown } } | null): Promise<void> {
    const text = refusal?.errorText ?? refusal?.error?.errorText;
    return this.#alerts.showAlert({
      header: 'Внимание!',
      message: text ? String(text) : undefined,
      buttons: [okCyrillicSmall],
    });
  }
}
