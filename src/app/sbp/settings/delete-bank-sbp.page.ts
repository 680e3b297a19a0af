import { Component, computed, inject } from '@angular/core';
import { UserDataService } from '@app/core/customer/user-data.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { ScreenLoading } from '@app/core/loader/screen-loading';
import { SbpService } from '../sbp.service';
import { SbpFormComponent } from '../shared/sbp-form.component';
import { SbpUtilsService } from '../shared/sbp-utils.service';
import { DefaultBank } from './default-bank';
import { RulesForm } from './rules-form';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/spb-delete-bank': undefined;
  }
}

/** Senders are no longer offered this bank for the customer's phone. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'delete-bank-sbp-page',
  imports: [PageComponent, SbpFormComponent, SbpLogoComponent],
  template: `
    <app-page backBtn noScroll title="Удалить банк по умолчанию в СБП">
      <app-sbp-form
        grayMode
        withoutAgreement
        [placeholder]="['input']"
        [loading]="loading"
        [formGroup]="bankIsDeleted() ? undefined : rules.form"
        [agreeSettings]="agreeSettings()"
        [buttonText]="bankIsDeleted() ? 'Вернуться на главную' : 'Продолжить'"
        [buttonDisabled]="!bankIsDeleted() && !rules.accepted()"
        (buttonClicked)="continue()"
      >
        <app-sbp-logo noMarginTop />
        @if (bankIsDeleted()) {
          <p role="status">
            <b>{{ bank.name() }}</b> по умолчанию успешно удалён в Системе быстрых платежей
          </p>
        } @else {
          <p>
            Удалить <b>{{ bank.name() }}</b> по умолчанию для номера {{ bank.phone() }} в Системе быстрых платежей?
          </p>
          <p>При переводе через СБП отправителю не будет предложен банк по умолчанию для получения переводов</p>
        }
      </app-sbp-form>
    </app-page>
  `,
  styleUrl: './settings-form.css',
})
export class DeleteBankSbpPage extends BasePage {
  readonly #alerts = inject(AlertsService);
  readonly #sbp = inject(SbpService);
  readonly #userData = inject(UserDataService);
  readonly #utils = inject(SbpUtilsService);

  protected readonly loading = new ScreenLoading(
    () => Promise.all([this.#sbp.getDeleteBankSettings(), this.#userData.getClientInfo(true)]),
    { show: ([{ allSettings }, client]) => this.bank.describe(allSettings['BANK_NAME_DEL_IN_SBP'], client) },
  );
  protected readonly bank = new DefaultBank();
  protected readonly bankIsDeleted = computed(() => !!this.bank.result());
  protected readonly agreeSettings = computed(() => this.loading.data()?.[0].agreeSettings);
  protected readonly rules = new RulesForm();

  protected async continue(): Promise<void> {
    await (this.bankIsDeleted() ? this.#utils.goHome() : this.deleteBank());
  }

  protected deleteBank(): Promise<void> {
    return this.bank.change({
      scenario: 'delete',
      noCode: (sent) => (sent?.err && sent.err !== '0' ? sent.errMsg || 'Ошибка сервера' : undefined),
      first:
        'Вам направлен одноразовый пароль на номер +7 ХХХ-ХХ-ХХ для подтверждения удаления банка по умолчанию в СБП',
      again: 'Одноразовый пароль из SMS введен неверно. Повторите попытку',
      send: (proof) => this.#sbp.deleteSbpBank({ ...proof, agreeRules: this.rules.ticked() }),
      refusal: () => 'ОТП код введен неверно. Операция завершена',
      failed: (error) => this.#alerts.showFailure(error),
    });
  }
}
