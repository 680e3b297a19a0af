import { Injectable, inject } from '@angular/core';
import type { ApiErrorBody } from '@app/core/api/api.types';
import { CustomerCache } from '@app/core/customer/customer-cache';
import { failureText, isAnswer } from '@app/core/utils/errors';
import { isFilled } from '@app/core/utils/values';
import { PaymentsService } from '../payments.service';
import { UnansweredOrders } from './unanswered-orders';

interface ScannedDocument {
  readonly id?: string;
  readonly amount?: unknown;
}

/** True of every refused code: perhaps it is paid already, also from another phone. */
export const codeIsUseless =
  'Нельзя оплатить по этому QR-коду. Прежде чем платить другим способом, проверьте историю операций';

/** With this code the confirmation shows the words in place of the payment: another tap can't help. */
const refusal = (errorText: string) => ({ errorCode: '3011', errorText });

/** Any other reason may lie with the account: the customer reads it in the bank's words, and can choose another one. */
const isOfCode = (error: unknown): boolean =>
  /^31\d\d$/.test(String((error as ApiErrorBody).errorCode)) || !failureText(error, '');

/** The documents of scanned QR codes. The scan creates the document, and the payment only completes it. */
@Injectable({ providedIn: 'root' })
export class ScannedCodes {
  readonly #payments = inject(PaymentsService);
  readonly #unanswered = inject(UnansweredOrders);
  /** The code and its latest document, by the id of the first. */
  readonly #scans = new CustomerCache<{ readonly base64: string; readonly id: string; readonly amount: unknown }>();

  /** The document that a code stands for. */
  async read<T extends ScannedDocument>(base64: string): Promise<T> {
    const document = await this.#payments.getDataFromQRCode<T>(base64);
    // The bank answers like this for a code that it doesn't know, or knows no more.
    if (!isFilled(document)) throw { errorCode: '3121' };
    if (document.id) this.#scans.set(document.id, { base64, id: document.id, amount: document.amount });
    return document;
  }

  /** Has the document of a scan completed, after which a code by SMS pays it. */
  async complete<T>(scannedId: string | undefined, complete: (id: string | undefined) => Promise<T>): Promise<T> {
    const id = await this.#documentOf(scannedId);
    return complete(id).catch((error: unknown) => {
      throw isAnswer(error) && isOfCode(error) ? refusal(codeIsUseless) : error;
    });
  }

  /** That of the scan, or a new one of the same code where that one may be paid already. */
  async #documentOf(scannedId: string | undefined): Promise<string | undefined> {
    const scan = scannedId && this.#scans.peek(scannedId);
    if (!scan) return scannedId;
    if (!(await this.#unanswered.isSpent(scan.id))) return scan.id;
    const next = this.read(scan.base64).catch((error: unknown) => {
      throw isAnswer(error) ? refusal(codeIsUseless) : error;
    });
    const { id, amount } = await next;
    // A till may show its next bill by now, and the customer must not pay a sum that he hasn't seen.
    if (!id || amount !== scan.amount) throw refusal('Отсканируйте QR-код ещё раз');
    if (id === scan.id) throw refusal(codeIsUseless);
    this.#scans.set(scannedId, { ...scan, id });
    return id;
  }
}
