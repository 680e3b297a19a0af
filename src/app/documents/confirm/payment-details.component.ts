import { Component, computed, inject, input, isDevMode, output, signal } from '@angular/core';
import type { ApiErrorBody } from '@app/core/api/api.types';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { okLatin } from '@app/core/utils/button-texts';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import { AlertsService } from '@app/shared/components/alerts/alerts.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { AmountPipe } from '@app/shared/pipes/amount.pipe';
import { CardCurrencyPipe } from '@app/shared/pipes/card-currency.pipe';
import { DocumentService } from '../document.service';
import type { PaymentDetailItem } from '@app/core/utils/payment-details.types';
import type { Attachment, ConfirmPaymentState, PaymentKind, SbpSubSettings } from '../documents.types';
import { DocumentFlow } from '../shared/document-flow';
import type { OrderedDocument, OrderFailure } from '../shared/document-flow.types';

const codeIsUseless = 'Нельзя оплатить по этому QR-коду.\n Отсканируйте другой QR-код или\n оплатите другим способом';

/** What the customer is about to pay, and the button that does it. */
@Component({
  selector: 'app-payment-details',
  imports: [AmountComponent, AmountPipe, ButtonBlockComponent, CardCurrencyPipe, SbpLogoComponent],
  templateUrl: './payment-details.component.html',
  styleUrl: './payment-details.component.css',
})
export class PaymentDetailsComponent {
  readonly #alerts = inject(AlertsService);
  readonly #documents = inject(DocumentService);
  readonly #navigation = inject(NavigationService);
  readonly #payment = new DocumentFlow();
  readonly #binding = new DocumentFlow();

  readonly details = input<readonly PaymentDetailItem[]>([]);
  readonly totalAmount = input<PaymentDetailItem>();
  readonly type = input<PaymentKind>();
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
  protected readonly shownTotal = computed(() => (this.qrError() ? undefined : this.totalAmount()));

  readonly #uploaded = new Set<Attachment>();
  #bound?: OrderedDocument;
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
      request: this.params(),
      create: async () => {
        const created = await create(this.#bound);
        return { ...created, docType: this.docType() ?? created?.docType };
      },
      prepare: ({ id }) => this.#upload(id),
      tell: (failure) => this.#tell(failure),
    });
    if (!document) return;
    this.#isPaid = true;
    this.paymentCompleted.emit({ id: document.id, template: this.params() });
  }

  #creation(): ConfirmPaymentState['create'] {
    const id = this.documentID();
    if (id) return () => Promise.resolve({ id, docType: 'document' });
    if (!this.create() && isDevMode())
      console.error('The page "confirm" was opened without a way to create a document');
    return this.create();
  }

  /** False: the binding that comes first did not come about. */
  async #bindAccount(): Promise<boolean> {
    const bind = this.bind();
    if (!bind || this.#bound) return true;
    this.#bound = await this.#binding.run({
      request: this.params(),
      create: bind,
      tell: (failure) => this.#tell(failure),
    });
    if (!this.#bound) return false;
    const { id: docId, docModule, docType } = this.#bound;
    Object.assign(this.sbpSubSettings() ?? {}, { docId, docModule, docType });
    return true;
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

  #tell({ error, text, step, byBank }: OrderFailure): unknown {
    if (step === 'confirm') return this.#alerts.showErrorAlert(text);
    const failure = error as (ApiErrorBody & { warningText?: string }) | null | undefined;
    if (this.type() === 'sbp-qr' && byBank) {
      const ownText = String(failure?.errorCode) === '3011' && failure?.errorText;
      return this.qrError.set(ownText || codeIsUseless);
    }
    return this.#alerts.showInfoAlert((!failure?.errorText && failure?.warningText) || text);
  }
}
