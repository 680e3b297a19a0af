import { effect, inject, untracked } from '@angular/core';
import { isSilent } from '@app/core/api/silent-errors';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { failureText, isAnswer } from '@app/core/utils/errors';
import { TemplatesService } from '@app/documents/templates.service';
import type { PaymentTemplate } from '@app/documents/templates.types';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';

/** What can be done with a favourite wherever it is shown. `during` shows that the bank is asked. */
export class TemplateActions {
  readonly #alerts = inject(AlertsService);
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(TemplatesService);
  readonly #during: <T>(work: Promise<T>) => Promise<T>;

  constructor(during: <T>(work: Promise<T>) => Promise<T>) {
    this.#during = during;
    // The list may lack a change. It is loaded also once the customer comes back from the page that lost the answer.
    effect(() => {
      if (this.#service.unclearChanges()) untracked(() => void this.#service.loadTemplates().catch(() => undefined));
    });
  }

  /** The last payment of a plan has failed: the customer ends the plan, enters it anew, or leaves it as it is. */
  showPlanError({ id, errorMessage }: PaymentTemplate): void {
    const failure = 'В результате выполнения регулярного платёжа произошла ошибка';
    void this.#alerts.showAlert({
      header: 'Внимание!',
      message: `${failure}${errorMessage ? `:\n\n${errorMessage}` : '.'}\n\nРегулярный платёж приостановлен.`,
      cssClass: 'inverted-accent',
      backdropDismiss: true,
      buttons: [
        { text: 'Отменить', handler: () => void this.cancelPlanTemplate(id) },
        { text: 'Возобновить', handler: () => void this.resumePlanTemplate(id) },
      ],
    });
  }

  async cancelPlanTemplate(id: string): Promise<void> {
    try {
      const answer = await this.#during(this.#service.cancelPlanTemplate(id));
      if (answer.result) await this.#loader.showToast('Регулярный платёж успешно отменён!', 3000, 'success', 'Закрыть');
      else await this.errorHandler(answer);
    } catch (error) {
      if (!isSilent(error)) await this.#tellFailure();
    }
  }

  async resumePlanTemplate(id: string): Promise<void> {
    try {
      const data = await this.#during(this.#service.resumePlanTemplateWithError(id));
      await this.#navigation.forward('favourites/plan', { id, resumeMode: true, data });
    } catch (error) {
      if (isSilent(error)) return;
      // A lost connection has no words of the bank.
      if (isAnswer(error)) await this.errorHandler(error);
      else await this.#tellFailure();
    }
  }

  askToDelete(id: string, then?: () => void): void {
    const template = this.#service.templates$.value?.find((one) => one.id === id);
    const plan = template?.status === 'planed' ? '\n\nПо этому шаблону выполняется регулярный платёж.' : '';
    void this.#alerts.showAlert({
      header: 'Удаление',
      message: `Вы уверены, что хотите удалить шаблон из избранного?${plan}`,
      cssClass: 'inverted-accent',
      buttons: [
        { text: 'Отмена', role: 'cancel' },
        { text: 'Удалить', handler: () => void this.#delete(id, then) },
      ],
    });
  }

  errorHandler(refusal: unknown): Promise<void> {
    return this.#alerts.showAlert({ header: 'Внимание!', message: failureText(refusal), buttons: [okCyrillicSmall] });
  }

  async #delete(id: string, then?: () => void): Promise<void> {
    const isDeleted = await this.#during(this.#service.deleteTemplateById(id));
    then?.();
    if (!isDeleted) await this.#tellFailure();
  }

  #tellFailure(): Promise<void> {
    return this.#alerts.showAlert({ header: 'Ошибка', subHeader: 'Ошибка сервера', buttons: [okCyrillicSmall] });
  }
}
