import { Component, inject, signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { UserDataService } from '@app/core/customer/user-data.service';
import { controlSignals } from '@app/core/forms/control-signals';
import { untilLeft } from '@app/core/navigation/until-left';
import type { AgreeSettings } from '@app/documents/documents.types';
import { AlertsService } from '@app/shared/components/alerts/alerts.service';
import { LoaderControlService } from '@app/shared/components/loader/loader-control.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { SbpService } from '../sbp.service';
import { SbpFormComponent } from '../shared/sbp-form.component';
import { SbpUtilsService } from '../shared/sbp-utils.service';
import { ScreenLoading } from '../shared/screen-loading';
import { phoneInFull } from './phone-in-full';
import { systemCode } from './system-code';

/** Senders are no longer offered this bank for the customer's phone. */
@Component({
  selector: 'page-delete-bank-sbp',
  imports: [PageComponent, SbpFormComponent, SbpLogoComponent],
  template: `
    <app-page backBtn noScroll title="Удалить банк по умолчанию в СБП">
      <app-sbp-form
        withoutAgreement
        [placeholder]="['input']"
        [state]="loading.state()"
        [formGroup]="bankIsDeleted() ? undefined : agreeForm"
        [agreeSettings]="agreeSettings()"
        [buttonText]="bankIsDeleted() ? 'Вернуться на главную' : 'Продолжить'"
        [buttonDisabled]="!bankIsDeleted() && !valid()"
        (buttonClicked)="continue()"
        (again)="load()"
      >
        <app-sbp-logo noMarginTop />
        @if (bankIsDeleted()) {
          <p role="status">
            <b>{{ bankName() }}</b> по умолчанию успешно удалён в Системе быстрых платежей
          </p>
        } @else {
          <p>
            Удалить <b>{{ bankName() }}</b> по умолчанию для номера {{ phone() }} в Системе быстрых платежей?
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
  readonly #askCode = systemCode();
  readonly #loader = inject(LoaderControlService);
  readonly #sbp = inject(SbpService);
  readonly #userData = inject(UserDataService);
  readonly #utils = inject(SbpUtilsService);
  readonly #here = untilLeft();

  protected readonly loading = new ScreenLoading();
  protected readonly agreeSettings = signal<AgreeSettings | undefined>(undefined);
  protected readonly bankName = signal('');
  protected readonly phone = signal('');
  protected readonly bankIsDeleted = signal(false);
  protected readonly agreeForm = new FormGroup({ agreeRules: new FormControl(false, Validators.requiredTrue) });
  protected readonly valid = controlSignals(this.agreeForm).valid;

  constructor() {
    super();
    this.load();
  }

  protected load(): void {
    const ask = () => Promise.all([this.#sbp.getDeleteBankSettings(), this.#userData.getClientInfo(true)]);
    void this.loading.run(ask, ([{ allSettings, agreeSettings }, client]) => {
      this.agreeSettings.set(agreeSettings);
      this.bankName.set(String(allSettings['BANK_NAME_DEL_IN_SBP'] || 'Банк'));
      this.phone.set(phoneInFull(client));
    });
  }

  protected async continue(): Promise<void> {
    if (this.bankIsDeleted()) void this.#utils.goHome();
    else await this.deleteBank().catch((error: unknown) => this.#alerts.showFailure(error));
  }

  protected async deleteBank(): Promise<void> {
    const sent = await this.#here(this.#loader.during(this.#sbp.identify({ scenario: 'delete' })));
    if (sent?.err && sent.err !== '0') return this.#alerts.showErrorAlert(sent.errMsg);
    const agreeRules = !!this.agreeForm.getRawValue().agreeRules;
    const answer = await this.#askCode({
      first:
        'Вам направлен одноразовый пароль на номер +7 ХХХ-ХХ-ХХ для подтверждения удаления банка по умолчанию в СБП',
      again: 'Одноразовый пароль из SMS введен неверно. Повторите попытку',
      send: (sbpOtp) =>
        this.#sbp.deleteSbpBank({
          agreeRules,
          sbpOtp,
          sbpFpMessageId: sent?.fpMessageId,
          sbpControlValue: sent?.controlValue,
        }),
    });
    if (answer === undefined) return;
    if (answer?.sbpRespCode === 'I00000') this.bankIsDeleted.set(true);
    else await this.#alerts.showErrorAlert('ОТП код введен неверно. Операция завершена');
  }
}
