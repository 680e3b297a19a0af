import { Component, inject, input } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { untilLeft } from '@app/core/navigation/until-left';
import { UserDataService } from '@app/core/customer/user-data.service';
import { isTruthy } from '@app/core/utils/values';
import { SbpService } from '@app/sbp/sbp.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { FormCheckboxComponent } from '@app/shared/components/form-checkbox/form-checkbox.component';

/** Offers to pay charges through fast payments from now on, to those who don't do so yet. */
@Component({
  selector: 'app-sbp-default-pay',
  imports: [FormCheckboxComponent, ReactiveFormsModule],
  template: `
    @if (offered) {
      <app-form-checkbox
        option="Установить оплату начислений через СБП по умолчанию"
        [formControl]="wanted"
        (checked)="setSbpDefaultPayAgreement($event)"
      />
    }
  `,
})
export class SbpDefaultPayComponent {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #sbp = inject(SbpService);

  /** The button of an alert that tells a failure, where the screen has its own. */
  readonly button = input<string>();

  protected readonly offered = !isTruthy(inject(UserDataService).userData.clientInfo?.sbpGisAccept);
  protected readonly wanted = new FormControl(false);
  /** The choice as the bank has saved it. */
  #noted = false;
  #saving: Promise<unknown> = Promise.resolve();

  /** Quick changes go out one after the other: the last one counts. */
  protected async setSbpDefaultPayAgreement(accept: boolean): Promise<void> {
    const send = (): Promise<unknown> => this.#sbp.setSbpDefaultPayAgreement(accept);
    const saving = (this.#saving = this.#saving.then(send, send));
    try {
      await this.#here(saving);
      this.#noted = accept;
    } catch (error) {
      if (this.wanted.value === accept) this.wanted.setValue(this.#noted);
      await this.#alerts.showFailure(error, this.button());
    }
  }
}
