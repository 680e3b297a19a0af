import { Injectable, inject } from '@angular/core';
import { CustomerCache } from '@app/core/customer/customer-cache';
import { isAnswer } from '@app/core/utils/errors';
import { PaymentsService } from '../payments.service';
import { UnansweredOrders } from './unanswered-orders';

interface ScannedDocument {
  readonly id?: string;
  readonly amount?: unknown;
}

/** The confirmation shows the words of a refusal only with this code. */
const refusal = (errorText: string) => ({ errorCode: '3011', errorText });

const usedUp = refusal('Этот QR-код уже использован. Проверьте историю операций');

/** The documents of scanned QR codes. The scan creates the document, and the payment only completes it. */
@Injectable({ providedIn: 'root' })
export class ScannedCodes {
  readonly #payments = inject(PaymentsService);
  readonly #unanswered = inject(UnansweredOrders);
  /** The code and its latest document, by the id of the first. */
  readonly #scans = new CustomerCache<{ readonly base64: string; readonly id: string; readonly amount: unknown }>();

  /** The document that a code stands for. */
  async read<T extends ScannedDocument>(base64: string): Promise<T | null | undefined> {
    const document = await this.#payments.getDataFromQRCode<T>(base64);
    if (document?.id) this.#scans.set(document.id, { base64, id: document.id, amount: document.amount });
    return document;
  }

  /** The document to complete: that of the scan, or a new one of the same code where that one may be paid already. */
  async documentOf<Id extends string | undefined>(scannedId: Id): Promise<Id | string> {
    const scan = scannedId && this.#scans.peek(scannedId);
    if (!scan) return scannedId;
    if (!(await this.#unanswered.isSpent(scan.id))) return scan.id;
    const next = this.#payments.getDataFromQRCode<ScannedDocument>(scan.base64).catch((error: unknown) => {
      // The bank reads a paid code no more: told to pay in another way, the customer might pay twice.
      throw isAnswer(error) ? usedUp : error;
    });
    const { id, amount } = (await next) ?? {};
    // A till may show its next bill by now, and the customer must not pay a sum that he hasn't seen.
    if (!id || amount !== scan.amount) throw refusal('Отсканируйте QR-код ещё раз');
    if (id === scan.id) throw usedUp;
    this.#scans.set(scannedId, { ...scan, id });
    return id;
  }
}
