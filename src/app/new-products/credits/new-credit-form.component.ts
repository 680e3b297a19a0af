import { Component, inject, input, output, signal } from '@angular/core';
import { ScreenLoading, withoutOverlays } from '@app/core/loader/screen-loading';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { paymentFormField } from '@app/documents/payment-form.types';
import { AgreeRulesComponent } from '@app/documents/shared/agree-rules/agree-rules.component';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import { SuccessfulPaymentComponent } from '@app/documents/shared/success/successful-payment.component';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { NewCreditService } from '../new-credit.service';
import { attributesOf, prepareRequestDataForNewCredit } from './credit-form';

type CreditFormData = Awaited<ReturnType<NewCreditService['getFormFieldsByCreditTypeId']>>;

/** The application for a credit: the bank decides what it asks. */
@Component({
  selector: 'app-new-credit-form',
  imports: [
    AgreeRulesComponent,
    ButtonBlockComponent,
    LoadAgainComponent,
    LoaderComponent,
    PaymentFormComponent,
    SuccessfulPaymentComponent,
  ],
  template: `
    @if (paymentCompleted(); as id) {
      <app-successful-payment
        sendOnly
        customContinue
        title="Заявка отправлена"
        sendEmailButtonText="Отправить на почту"
        [message]="successfulMessage"
        [id]="id"
        (cancel)="onSuccessCancel()"
      />
    } @else if (data(); as data) {
      <app-button-block
        footerShadow
        height100
        buttonText="Отправить заявку"
        [buttonDisabled]="!valid()"
        (buttonClicked)="onSubmit(data)"
      >
        <app-payment-form [formGroup]="data.form" [formFieldsList]="data.fields" />
        <app-agree-rules bottomContent [formGroup]="data.form" [docSettings]="data.docSettings" />
      </app-button-block>
    } @else if (loading.failed()) {
      <app-load-again (again)="loading.load()" />
    } @else {
      <app-loader />
    }
  `,
  styles: `
    app-payment-form {
      padding-block: 16px;
    }
  `,
})
export class NewCreditFormComponent {
  readonly #alerts = inject(AlertsService);
  readonly #credits = inject(NewCreditService);
  readonly #flow = new DocumentFlow();
  readonly #here = untilLeft();
  readonly #navigation = inject(NavigationService);

  /** The kind of credit. */
  readonly id = input<string>();
  readonly hideBackBtn = output<void>();

  /** With word joiners around the hyphen: it is never broken across lines. */
  protected readonly successfulMessage =
    'Ваша заявка будет рассмотрена в течение 2\u2060-\u2060х часов, с вами свяжется сотрудник банка';
  protected readonly data = signal<CreditFormData | undefined>(undefined);
  protected readonly valid = signal(false);
  protected readonly loading = new ScreenLoading(() => this.#credits.getNewCreditData(), {
    ...withoutOverlays,
    show: () => void this.#open(),
  });
  protected readonly paymentCompleted = signal('');

  async #open(): Promise<void> {
    try {
      const data = await this.#here(this.#credits.getFormFieldsByCreditTypeId(this.id()));
      const additionalInfo = [{ title: 'Срок готовности', value: this.successfulMessage }];
      const fields = [...data.fields, paymentFormField({ type: 'additional-info', additionalInfo })];
      // The form lives as long as this component.
      data.form.events.subscribe(() => this.valid.set(data.form.valid));
      this.valid.set(data.form.valid);
      this.data.set({ ...data, fields });
    } catch (error) {
      // The kind of credit is no longer offered.
      await this.#alerts.showFailure(error);
      await this.#navigation.leave();
    }
  }

  protected async onSubmit({ form, type }: CreditFormData): Promise<void> {
    if (form.invalid) return;
    const request = prepareRequestDataForNewCredit(form.value, attributesOf(type));
    const order = this.#flow.run({
      request,
      pays: { title: 'Заявка на кредит' },
      create: () => this.#credits.createNewCredit(request),
      tell: ({ error }) => this.#alerts.showFailure(error, okCyrillicSmall),
    });
    const document = await this.#here(order);
    if (!document) return;
    this.paymentCompleted.set(document.id);
    this.hideBackBtn.emit();
  }

  protected onSuccessCancel(): void {
    void this.#navigation.root('home');
  }
}
