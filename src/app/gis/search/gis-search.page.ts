import { Component, inject } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { controlSignals } from '@app/core/forms/control-signals';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { masks } from '@app/core/utils/masks';
import { paymentFormField } from '@app/documents/payment-form.types';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import { QrScanService } from '@app/sbp/shared/qr-scan.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { GisService } from '../gis.service';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/gis-search': undefined;
  }
}

/** Finds a charge by its number or its code. */
@Component({
  selector: 'page-gis-search',
  imports: [ButtonBlockComponent, PageComponent, PaymentFormComponent],
  template: `
    <app-page backBtn noScroll title="Поиск начислений" [iconBtns]="['qr-scan']" (iconClicked)="qrScan()">
      <app-button-block height100 buttonText="Найти" [buttonDisabled]="!valid()" (buttonClicked)="getCharges()">
        <app-payment-form [formGroup]="form" [formFieldsList]="fieldsList" />
      </app-button-block>
    </app-page>
  `,
  styles: `
    app-payment-form {
      padding-top: 16px;
    }
  `,
})
export class GisSearchPage extends BasePage {
  readonly #alerts = inject(AlertsService);
  readonly #gis = inject(GisService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #scanner = inject(QrScanService);

  readonly form = new FormGroup({
    uin: new FormControl('', {
      nonNullable: true,
      validators: [Validators.required, Validators.pattern(/^(\d{20}|\d{25})$/)],
    }),
  });
  protected readonly valid = controlSignals(this.form).valid;
  protected readonly fieldsList = [
    paymentFormField({
      title: 'Поиск по УИН',
      controlName: 'uin',
      type: 'input',
      removeSpaces: true,
      numberKeyboard: true,
      textMask: { mask: masks.freeNumber, longest: 25 },
      tip: 'УИН должен состоять из 20 или 25 цифр',
    }),
  ];

  async getCharges(): Promise<void> {
    try {
      const [document] = await this.#here(this.#loader.during(this.#gis.getCharges(this.form.getRawValue().uin)));
      if (!document) return;
      if (await this.#navigation.forward('payment/gis-document', { document })) this.form.reset();
    } catch (error) {
      await this.#alerts.showFailure(error);
    }
  }

  protected qrScan(): void {
    void this.#scanner.openQRScanner(this.#here);
  }
}
