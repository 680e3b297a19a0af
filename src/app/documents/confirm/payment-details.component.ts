import { Component, computed, inject, input, output, signal } from '@angular/core';
import type { ApiErrorBody } from '@app/core/api/api.types';
import { ApiService } from '@app/core/api/api.service';
import type { CreatedDocument } from '@app/core/confirm/confirm.types';
import { DocumentFlow, type DocumentStep } from '@app/documents/shared/document-flow';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { okLatin } from '@app/core/utils/button-texts';
import { ProductsService } from '@app/products/products.service';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import { AlertsService } from '@app/shared/components/alerts/alerts.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { AmountPipe } from '@app/shared/pipes/amount.pipe';
import { CardCurrencyPipe } from '@app/shared/pipes/card-currency.pipe';
import { DocumentService } from '../document.service';
import type { PaymentDetailItem } from '@app/core/utils/payment-details.types';
import type { Attachment, PaymentKind, SbpSubSettings } from '../documents.types';
import { BaseDocumentComponent } from '../shared/base-document.component';
import { PAYMENT_CREATORS } from './payment-creators';

const codeIsUseless = 'Нельзя оплатить по этому QR-коду.\n Отсканируйте другой QR-код или\n оплатите другим способом';

/** What the customer is about to pay, and the button that does it. */
@Component({
  selector: 'app-payment-details',
  imports: [AmountComponent, AmountPipe, ButtonBlockComponent, CardCurrencyPipe, SbpLogoComponent],
  templateUrl: './payment-details.component.html',
  styleUrl: './payment-details.component.css',
})
export class PaymentDetailsComponent extends BaseDocumentComponent {
  readonly #alerts = inject(AlertsService);
  readonly #api = inject(ApiService);
  readonly #creators = inject(PAYMENT_CREATORS);
  readonly #documents = inject(DocumentService);
  readonly #navigation = inject(NavigationService);
  readonly #products = inject(ProductsService);
  readonly #payment = new DocumentFlow();
  readonly #binding = new DocumentFlow();

  readonly details = input<readonly PaymentDetailItem[]>([]);
  readonly totalAmount = input<PaymentDetailItem>();
  readonly type = input<PaymentKind>();
  readonly params = input<object>();
  readonly paymentRequest = input<string>();
  readonly paymentRequestData = input<object>();
  readonly documentID = input<string>();
  readonly docType = input<string>();
  readonly confirmText = input('');
  readonly attachments = input<readonly Attachment[]>();
  readonly sbpSubSettings = input<SbpSubSettings>();
  readonly qrDoc = input<object>();

  readonly paymentCompleted = output<{ id: string; template?: object }>();

  /** Why the scanned code can't be paid; takes the place of the rows. */
  protected readonly qrError = signal('');
  protected readonly shownTotal = computed(() => (this.qrError() ? undefined : this.totalAmount()));

  readonly #uploaded = new Set<Attachment>();
  #isBound = false;
  #isPaid = false;

  getConfirmText(): string {
    return this.qrError() ? okLatin : this.confirmText();
  }

  async createPayment(): Promise<void> {
    if (this.qrError()) {
      await this.#navigation.root('payments');
      return;
    }
    const create = this.#creation();
    if (!create || this.#isPaid || !(await this.#bindAccount())) return;
    const document = await this.#payment.run({
      create: async () => {
        const created = await create();
        return { ...created, docType: this.docType() ?? created?.docType };
      },
      prepare: ({ id }) => this.#upload(id),
      tell: (text, error, step) => this.#tell(text, error, step),
    });
    if (!document) return;
    this.#isPaid = true;
    this.paymentCompleted.emit({ id: document.id, template: this.params() });
  }

  /** Nothing for a page that was opened without a payment. */
  #creation(): (() => Promise<CreatedDocument>) | undefined {
    const [request, id, type] = [this.paymentRequest(), this.documentID(), this.type()];
    if (request) return () => this.#api.post(request, this.paymentRequestData());
    if (id) return () => Promise.resolve({ id, docType: 'document' });
    const creator = type && this.#creators[type];
    return creator && (() => creator({ ...this.params(), ...(this.#isBound && { isLinkPay: true }) }));
  }

  /** The binding that the customer ordered with a payment by QR code comes first. False: it did not come about. */
  async #bindAccount(): Promise<boolean> {
    const settings = this.sbpSubSettings();
    if (this.type() !== 'sbp-qr' || !settings?.checked || this.#isBound) return true;
    const document = await this.#binding.run({
      create: () => this.#creators.binding!(this.params() ?? {}, this.qrDoc() ?? {}, settings),
      tell: (text, error, step) => this.#tell(text, error, step),
    });
    if (!document) return false;
    const { id: docId, docModule, docType } = document;
    Object.assign(settings, { docId, docModule, docType });
    return (this.#isBound = true);
  }

  /** A further tap sends only what is missing. */
  async #upload(documentId: string): Promise<void> {
    const missing = (this.attachments() ?? []).filter((file) => !this.#uploaded.has(file));
    const outcomes = await Promise.allSettled(
      missing.map((file) => this.#documents.saveAttachments(documentId, [file]).then(() => this.#uploaded.add(file))),
    );
    const failed = outcomes.find(({ status }) => status === 'rejected');
    if (failed) throw (failed as PromiseRejectedResult).reason;
  }

  #tell(text: string, error: unknown, step: DocumentStep): unknown {
    if (step === 'confirm') {
      // The money may be gone all the same.
      this.#products.resetProductsCacheTimer();
      return this.#alerts.showErrorAlert(text);
    }
    const failure = error as (ApiErrorBody & { warningText?: string }) | null | undefined;
    if (this.type() === 'sbp-qr') {
      const ownText = String(failure?.errorCode) === '3011' && failure?.errorText;
      return this.qrError.set(ownText || codeIsUseless);
    }
    return this.#alerts.showInfoAlert((!failure?.errorText && failure?.warningText) || text);
  }
}
