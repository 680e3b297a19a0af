import { Component, computed, inject, input, isDevMode, output, signal } from '@angular/core';
import type { ApiErrorBody } from '@app/core/api/api.types';
import { confirmCancel } from '@app/core/api/silent-errors';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { okCyrillic, okLatin } from '@app/core/utils/button-texts';
import { readDecimal } from '@app/core/utils/money';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { unknownSum } from '@app/shared/pipes/amount.pipe';
import { unbrokenSum } from '@app/shared/pipes/formats';
import { MoneyPipe } from '@app/shared/pipes/money.pipe';
import { DocumentService } from '../document.service';
import type { PaymentDetailItem } from '@app/core/utils/payment-details.types';
import type { Attachment, ConfirmPaymentState, PaymentKind, SbpSubSettings } from '../documents.types';
import { DocumentFlow } from '../shared/document-flow';
import type { OrderedDocument, OrderFailure } from '../shared/document-flow.types';

/** What the customer is about to pay, and the button that does it. */
@Component({
  selector: 'app-payment-details',
  imports: [AmountComponent, MoneyPipe, ButtonBlockComponent, SbpLogoComponent],
  templateUrl: './payment-details.component.html',
  styleUrl: './payment-details.component.css',
})
export class PaymentDetailsComponent {
  readonly #alerts = inject(AlertsService);
  readonly #documents = inject(DocumentService);
  readonly #navigation = inject(NavigationService);
  readonly #payment = new DocumentFlow();
  readonly #binding = new DocumentFlow();

  readonly paymentTitle = input('');
  readonly details = input<readonly PaymentDetailItem[]>([]);
  readonly totalAmount = input<PaymentDetailItem>();
  readonly type = input<PaymentKind>();
  readonly payee = input<string>();
  readonly params = input<object>();
  readonly create = input<ConfirmPaymentState['create']>();
  readonly bind = input<ConfirmPaymentState['bind']>();
  readonly documentID = input<string>();
  readonly docType = input<string>();
  readonly confirmText = input('');
  readonly attachments = input<readonly Attachment[]>();
  readonly sbpSubSettings = input<SbpSubSettings>();

  readonly paymentCompleted = output<{ id: string; template?: object }>();

  /** Why the scanned code can't be paid; takes the place of the rows. */
  protected readonly qrError = signal('');
  /** Nobody pays a total that he can't see. */
  readonly #isPriceless = computed(() => !!this.totalAmount() && Number.isNaN(readDecimal(this.totalAmount()?.value)));
  protected readonly shownTotal = computed(() => {
    const total = this.totalAmount();
    if (!total || this.qrError()) return undefined;
    return this.#isPriceless() ? { ...total, value: unknownSum } : total;
  });
  /** Leaving the page cancels nothing. */
  readonly isOrdered = this.#payment.isOrdered;

  #bound?: OrderedDocument;
  #isBindingTold = false;
  /** The bank pays without the binding, which only the payment form can take back. */
  #isBindingRefused = false;

  getConfirmText(): string {
    return this.qrError() ? okLatin : this.confirmText();
  }

  async createPayment(): Promise<void> {
    if (this.qrError()) {
      await this.#navigation.root('payments');
      return;
    }
    if (this.#isPriceless()) {
      await this.#alerts.showInfoAlert('Банк не сообщил сумму списания. Оформите платеж ещё раз.');
      if (await this.#alerts.closed()) await this.#navigation.back();
      return;
    }
    const create = this.#creation();
    if (!create) return;
    const [params, docType, attachments = []] = [this.params(), this.docType(), this.attachments()];
    const total = this.totalAmount();
    this.#isBindingRefused = false;
    const id = this.documentID();
    const document = await this.#payment.run({
      // A constant, since nothing can be changed on this page.
      request: 'payment',
      pays: { title: this.paymentTitle() || 'Платеж', sum: total?.value, currency: total?.currencyCode },
      existing: id ? { id, docType: docType ?? 'document' } : undefined,
      create: async () => {
        if (!(await this.#bindAccount())) throw confirmCancel;
        const created = await create(this.#bound);
        return { ...created, docType: docType ?? created?.docType };
      },
      prepare: ({ id }) => this.#documents.saveAttachments(id, attachments),
      cancelled: () => this.#tellOfBinding(),
      refused: () => this.#tellOfBinding(),
      tell: async (failure) => {
        await this.#tell(failure);
        await this.#tellOfBinding();
      },
    });
    if (!document) {
      if (this.#isBindingRefused && (await this.#alerts.closed())) await this.#navigation.back();
      return;
    }
    this.paymentCompleted.emit({ id: document.id, template: params });
  }

  #creation(): ConfirmPaymentState['create'] {
    const id = this.documentID();
    if (id) return () => Promise.resolve({ id, docType: 'document' });
    if (!this.create() && isDevMode())
      console.error('The page "confirm" was opened without a way to create a document');
    return this.create();
  }

  /** Binds the account to the shop before the payment. False when that did not succeed. */
  async #bindAccount(): Promise<boolean> {
    const bind = this.bind();
    if (!bind || this.#bound) return true;
    this.#bound = await this.#binding.run({
      request: 'binding',
      create: bind,
      confirm: { preHeaderMessage: this.#bindingWords() },
      tell: ({ error, byBank }) => {
        this.#isBindingRefused = byBank;
        return this.#alerts.showFailure(error, okCyrillic);
      },
    });
    if (!this.#bound) return false;
    const { id: docId, docModule, docType } = this.#bound;
    Object.assign(this.sbpSubSettings() ?? {}, { docId, docModule, docType });
    return true;
  }

  /** The prompt for the payment's code follows at once, and looks the same. */
  #bindingWords(): string {
    const maximum = this.sbpSubSettings()?.maxAmount;
    const terms = [this.payee(), maximum && `до ${unbrokenSum(maximum, '810')} за списание`];
    return ['Привязка счета', ...terms.filter(Boolean)].join('\n');
  }

  /** Who gives the payment up must know that the shop may debit his account all the same. */
  async #tellOfBinding(): Promise<void> {
    if (!this.#bound || this.#isBindingTold || this.#payment.mayBeDone()) return;
    this.#isBindingTold = true;
    const shop = this.payee() || 'магазин';
    await this.#alerts.showInfoAlert(`Платеж не выполнен, но счет привязан: ${shop} может списывать с него деньги.`);
  }

  #tell({ error, text, step, byBank }: OrderFailure): unknown {
    if (step === 'confirm') return this.#alerts.showFailure(error);
    const refusesQrCode = this.type() === 'sbp-qr' && byBank && String((error as ApiErrorBody).errorCode) === '3011';
    return refusesQrCode ? this.qrError.set(text) : this.#alerts.showFailure(error, okCyrillic);
  }
}
