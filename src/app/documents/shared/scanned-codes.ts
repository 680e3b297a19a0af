import { Injectable, inject } from '@angular/core';
import type { ApiErrorBody } from '@app/core/api/api.types';
import { CustomerCache } from '@app/core/customer/customer-cache';
import { UserDataService } from '@app/core/customer/user-data.service';
import { SecureStorageService } from '@app/core/storage/secure-storage.service';
import { isAnswer } from '@app/core/utils/errors';
import { getArray, isFilled } from '@app/core/utils/values';
import { PaymentsService } from '../payments.service';
import { UnansweredOrders } from './unanswered-orders';

interface ScannedDocument {
  readonly id?: string;
  readonly amount?: unknown;
}

const storeKey = 'triedCodes';
const maxTried = 50;

/** The confirmation shows the words of a refusal only with this code. With any other it says: "оплатите другим способом". */
const withWords = '3011';
const refusal = (errorText: string) => ({ errorCode: withWords, errorText });

/** Perhaps he has paid by it already, perhaps the bank refuses it for another reason. */
export const usedUp = refusal(
  'Нельзя оплатить по этому QR-коду. Прежде чем платить другим способом, проверьте историю операций',
);

/** The documents of scanned QR codes. The scan creates the document, and the payment only completes it. */
@Injectable({ providedIn: 'root' })
export class ScannedCodes {
  readonly #payments = inject(PaymentsService);
  readonly #store = inject(SecureStorageService);
  readonly #userData = inject(UserDataService);
  readonly #unanswered = inject(UnansweredOrders);
  /** The code and its latest document, by the id of the first. */
  readonly #scans = new CustomerCache<{ readonly base64: string; readonly id: string; readonly amount: unknown }>();

  /** The document that a code stands for. Fails with `usedUp` when the bank refuses a code that may be paid. */
  async read<T extends ScannedDocument>(base64: string): Promise<T> {
    try {
      const document = await this.#payments.getDataFromQRCode<T>(base64);
      // The bank answers like this for a code that it doesn't know.
      if (!isFilled(document)) throw { errorCode: '3102' };
      if (document.id) this.#scans.set(document.id, { base64, id: document.id, amount: document.amount });
      return document;
    } catch (error) {
      throw isAnswer(error) && (await this.#isTried(base64)) ? usedUp : error;
    }
  }

  /**
   * Has the document of a scan completed, after which a code by SMS pays it. `hidesWords`: of a refusal the customer reads
   * only what the confirmation shows.
   */
  async complete<T>(
    scannedId: string | undefined,
    complete: (id: string | undefined) => Promise<T>,
    { hidesWords = false } = {},
  ): Promise<T> {
    const base64 = scannedId && this.#scans.peek(scannedId)?.base64;
    if (!base64) return complete(scannedId);
    const completed = await complete(await this.#documentOf(scannedId)).catch(async (error: unknown) => {
      const isHidden = hidesWords && isAnswer(error) && String((error as ApiErrorBody).errorCode) !== withWords;
      throw isHidden && (await this.#isTried(base64)) ? usedUp : error;
    });
    this.#note(base64).catch(() => undefined);
    return completed;
  }

  /** That of the scan, or a new one of the same code where that one may be paid already. */
  async #documentOf(scannedId: string): Promise<string> {
    const scan = this.#scans.peek(scannedId)!;
    if (!(await this.#unanswered.isSpent(scan.id))) return scan.id;
    const next = this.read(scan.base64).catch((error: unknown) => {
      throw isAnswer(error) ? usedUp : error;
    });
    const { id, amount } = await next;
    // A till may show its next bill by now, and the customer must not pay a sum that he hasn't seen.
    if (!id || amount !== scan.amount) throw refusal('Отсканируйте QR-код ещё раз');
    if (id === scan.id) throw usedUp;
    this.#scans.set(scannedId, { ...scan, id });
    return id;
  }

  /** Kept on the phone, which may end the app before he scans the code again. Paper bills lie about for weeks. */
  async #note(base64: string): Promise<void> {
    const { code, tried } = await this.#tried(base64);
    await this.#store.set(storeKey, [...tried.filter((other) => other !== code), code].slice(-maxTried));
  }

  #isTried(base64: string): Promise<boolean> {
    return this.#tried(base64).then(
      ({ code, tried }) => tried.includes(code),
      () => false,
    );
  }

  /** The codes by which customers have gone on to pay, latest last, and how this customer's one stands among them. */
  async #tried(base64: string): Promise<{ code: string; tried: readonly string[] }> {
    const { id } = await this.#userData.getClientInfo();
    return { code: `${id} ${base64}`, tried: getArray(await this.#store.getForSure<string[]>(storeKey)) };
  }
}
