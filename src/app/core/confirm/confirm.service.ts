import { Injectable, inject } from '@angular/core';
import { incomingSms$ } from '@app/platform/sms';
import { AlertsService } from '@app/shared/components/alerts/alerts.service';
import { utf8ToBytes } from '@noble/hashes/utils.js';
import { Subscription, filter, first, fromEvent, map, startWith, switchMap, tap } from 'rxjs';
import { ApiService } from '../api/api.service';
import { AuthService } from '../auth/auth.service';
import { closeAllOverlays } from '../navigation/overlays';
import { query } from '../utils/query';
import { isTruthy } from '../utils/values';
import type {
  ConfirmAnswer,
  ConfirmOptions,
  ConfirmResult,
  ConfirmSettings,
  ConfirmationType,
  GostHashAlgorithm,
} from './confirm.types';

type Ids = string | string[];

/** Refusals that no other code can change: the customer reads why, and the flow is over. */
const finalRefusals = new Set(['3032', '3033']);

/** Has the customer confirm what he ordered. */
@Injectable({ providedIn: 'root' })
export class ConfirmService {
  readonly #api = inject(ApiService);
  readonly #auth = inject(AuthService);
  readonly #alerts = inject(AlertsService);

  /** The code of the last SMS. Empty it before a new confirmation starts: an empty entry stands for this code. */
  smsCode = '';

  #watching = Subscription.EMPTY;

  /**
   * Fails with "confirmCancel" when the customer closed the prompt, and with `{type, result: "leftAttempts"}` when he
   * has been signed out after too many wrong codes.
   */
  async confirmDocument(
    ids: Ids,
    docType = 'document',
    options: ConfirmOptions = {},
    docModule = 'tarnisfl',
  ): Promise<ConfirmResult> {
    this.smsCode = '';
    const settings = await this.getConfirmSettings(ids, docType, options);
    const { type } = settings;
    if (type !== 'NOTIFY' && type !== 'NOTIFY_GOST') return { type, result: 'success' };
    options.left?.throwIfAborted();
    this.startSMS();
    try {
      // The digest covers the documents in this order, and the bank hashes them as the request names them.
      const ordered = Array.isArray(ids) ? ids.toSorted((one, other) => Number(one) - Number(other)) : ids;
      return await this.#confirmBySmsCode(ordered, docType, settings, options, docModule);
    } finally {
      this.stopSMS();
    }
  }

  getConfirmSettings(
    ids: Ids,
    docType: string,
    { replaceDocumentUrl, restart }: ConfirmOptions = {},
  ): Promise<ConfirmSettings> {
    const document = replaceDocumentUrl ? docType : 'document';
    const params = { ...named(ids, 'doc_id', 'docIds'), restart: restart || undefined };
    return this.#api.get(`rest/personal/${document}/confirmation/request?${query(params)}`);
  }

  /** The code as the bank wants it: as typed, or hashed together with the documents' data. */
  async prepareCodeByType(
    { type, userPasswdHashAlg = 'GOST3411-2012-256' }: ConfirmSettings,
    ids: Ids,
    docType: string,
    code: string,
    docModule = 'tarnisfl',
  ): Promise<string> {
    if (type !== 'NOTIFY_GOST') return code;
    const load = (id: string): Promise<Uint8Array> => this.#signedData(docModule, userPasswdHashAlg, docType, id);
    const [{ streebogDigest }, ...documents] = await Promise.all([import('./streebog'), ...[ids].flat().map(load)]);
    const hash = (bytes: Uint8Array): Uint8Array =>
      streebogDigest(bytes, userPasswdHashAlg.endsWith('-512') ? 512 : 256);
    const hashes = [...documents, utf8ToBytes(code)].map(hash);
    return btoa(String.fromCharCode(...hash(Uint8Array.from(hashes.flatMap((bytes) => [...bytes])))));
  }

  /** Signs the customer out and tells him that no attempts are left. Always fails. */
  async logout(type: ConfirmationType): Promise<never> {
    await this.#auth.clearAuthInfo();
    await closeAllOverlays();
    await this.#alerts.showBlockedAlert();
    throw { type, result: 'leftAttempts' };
  }

  /** From now on the code of the next SMS fills the prompt, even when the SMS is faster than the prompt. */
  startSMS(): void {
    if (!this.#watching.closed) return;
    const code$ = incomingSms$.pipe(
      map(findCode),
      first((code) => code !== undefined),
      tap((code) => (this.smsCode = code)),
    );
    this.#watching = code$.pipe(switchMap((code) => promptInput$.pipe(map((input) => ({ input, code }))))).subscribe({
      next: ({ input, code }) => {
        // Whoever is typing the code at this moment would go on behind it.
        input.maxLength = code.length;
        input.value = code;
        input.dispatchEvent(new Event('input', { bubbles: true }));
      },
      error: () => console.debug('sms watching start failed'),
    });
  }

  stopSMS(): void {
    this.#watching.unsubscribe();
  }

  async #confirmBySmsCode(
    ids: Ids,
    docType: string,
    begin: ConfirmSettings,
    { preHeaderMessage, left }: ConfirmOptions,
    docModule: string,
  ): Promise<ConfirmResult> {
    const { type } = begin;
    let settings = begin;
    for (;;) {
      const text = settings.text || settings.message || begin.text || begin.message || '';
      const { code } = await this.#alerts.showConfirmSmsAlert(text, settings.leftAttempts, preHeaderMessage);
      const result = await this.prepareCodeByType(settings, ids, docType, code || this.smsCode, docModule);
      const body = { type, result, ...named(ids, 'docId', 'docIds') };
      const answer = (await this.#api.put<ConfirmAnswer>('rest/personal/document/confirmation/check/v2', body)) ?? {};

      // The last attempt may be the right one.
      if (isTruthy(answer.success)) return { type, result: 'success' };
      if (String(answer.leftAttempts) === '0') return await this.logout(type);
      left?.throwIfAborted();
      const [, refusal, reason] = /(\d*)\s*:\s*(.+)/s.exec(answer.message ?? '') ?? [];
      if (finalRefusals.has(refusal)) {
        await this.#alerts.showUnsuccessAlert(reason);
        return { type, result: 'error' };
      }
      settings = { ...answer, type };
    }
  }

  async #signedData(docModule: string, libId: GostHashAlgorithm, docType: string, id: string): Promise<Uint8Array> {
    const params = query({ doc_module: docModule, lib_id: libId, doc_type: docType, doc_id: id });
    const uri = `rest/personal/document/signature/gostdata?${params}`;
    return utf8ToBytes(await this.#api.get<string>(uri, { responseType: 'text' }));
  }
}

const named = <One extends string, Many extends string>(ids: Ids, one: One, many: Many) =>
  ({ [Array.isArray(ids) ? many : one]: ids }) as Partial<Record<One, string>>;

/** The digits of the word after "код"; undefined when the message has no such word. */
function findCode(text: string): string | undefined {
  const words = text.split(' ');
  const at = words.findIndex((word) => word.toLowerCase().includes('код'));
  return at < 0 ? undefined : words[at + 1]?.replace(/\D/g, '');
}

/** The field of the prompt, as soon as there is one. */
const promptInput$ = fromEvent(window, 'ionAlertDidPresent').pipe(
  startWith(undefined),
  map(() => document.querySelector<HTMLInputElement>('ion-alert input')),
  filter((input) => input !== null),
  first(),
);
