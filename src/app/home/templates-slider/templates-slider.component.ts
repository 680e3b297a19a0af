import { Component, computed, effect, inject, output, signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { AuthService } from '@app/core/auth/auth.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { TemplatesService } from '@app/documents/templates.service';
import type { PaymentTemplate } from '@app/documents/templates.types';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { LongListDirective } from '@app/shared/components/long-list/long-list.directive';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { TruncateWordsPipe } from '@app/shared/pipes/truncate-words.pipe';
import { ScrollRowComponent } from '../scroll-row.component';
import { TemplateActions } from '../template-actions';
import { templateBadges } from '../template-badges';
import { TemplateIconPipe } from './template-icon.pipe';

/** The customer's favourite payments in one row, one tap away. It stands on the green band of its page. */
@Component({
  selector: 'app-templates-slider',
  imports: [
    LoaderComponent,
    LongListDirective,
    ScrollRowComponent,
    SvgIconComponent,
    TemplateIconPipe,
    TruncateWordsPipe,
  ],
  templateUrl: './templates-slider.component.html',
  styleUrl: './templates-slider.component.css',
})
export class TemplatesSliderComponent {
  readonly #auth = inject(AuthService);
  readonly #service = inject(TemplatesService);
  readonly #here = untilLeft();
  readonly #actions = new TemplateActions((request) => this.#change(request));

  /** The customer has no favourites. */
  readonly noTemplates = output<void>();

  readonly #loadFailed = signal(false);
  readonly #changing = signal(false);

  protected readonly badges = templateBadges;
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

  protected readonly idOf = ({ id }: PaymentTemplate): string => id;
  protected readonly sizeOf = (): number => 84;

  protected goMakePayment(template: PaymentTemplate): void {
    if (template.status === 'error') this.#actions.showPlanError(template);
    else void this.#service.goMakePaymentOnTemplate(template);
  }

  /** Loads only while signed in: after a sign-out the list would be kept for the next customer. */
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
}
