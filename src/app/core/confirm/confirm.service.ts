import { Injectable, inject } from '@angular/core';
import { AlertsService } from '../alerts/alerts.service';
import { ApiService } from '../api/api.service';
import { isSilent } from '../api/silent-errors';
import { AuthService } from '../auth/auth.service';
import { closeAllOverlays } from '../navigation/overlays';
import { refusedWithoutWords } from '../utils/document-status';
import { failureText, isPage } from '../utils/errors';
import { query } from '../utils/query';
import { isFilled, isTruthy } from '../utils/values';
import type {
  CodeOptions,
  ConfirmAnswer,
  ConfirmOptions,
  ConfirmResult,
  ConfirmSettings,
  ConfirmationType,
  GostHashAlgorithm,
} from './confirm.types';
import { SmsCode } from './sms-code';

type Ids = string | string[];

/** Refusals that no other code can change: the customer reads why, and the flow is over. */
const finalRefusals = new Set(['3032', '3033']);

/** The bank waits for more than a code: nothing is confirmed yet. */
const unsupported = new Set(['USER_PASSWORD', 'USER_QUESTION']);

/** Asks the customer to confirm what he ordered. */
@Injectable({ providedIn: 'root' })
export class ConfirmService {
  readonly #api = inject(ApiService);
  readonly #auth = inject(AuthService);
  readonly #alerts = inject(AlertsService);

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
    const settings = await this.getConfirmSettings(ids, docType, options);
    const { type } = settings ?? {};
    // An answer without a confirmation type counts as lost: it must not pass for "no code needed".
    if (!type || typeof type !== 'string') throw {};
    if (type !== 'NOTIFY' && type !== 'NOTIFY_GOST' && !unsupported.has(type)) return { type, result: 'success' };
    options.notConfirmed?.();
    if (unsupported.has(type)) throw { errorText: `Тип подтверждения не поддерживается (${type})` };
    options.left?.throwIfAborted();

    // The digest covers the documents in this order, and the bank hashes them as the request names them.
    const ordered = Array.isArray(ids) ? ids.toSorted((one, other) => Number(one) - Number(other)) : ids;
    const check = async (code: string, asked: ConfirmSettings): Promise<ConfirmAnswer> => {
      const result = await this.prepareCodeByType(asked, ordered, docType, code, docModule);
      const body = { type, result, ...named(ordered, 'docId', 'docIds') };
      await options.beforeCode?.();
      return this.#api.put('rest/personal/document/confirmation/check/v2', body);
    };
    const answer = await this.enterCode(check, settings, { ...options, isFinal: (refused) => !!finalReason(refused) });
    if (isTruthy(answer.success)) return { type, result: 'success' };
    const reason = finalReason(answer) ?? '';
    if (options.quietRefusal) return { type, result: 'error', reason };
    await this.#alerts.showUnsuccessAlert(reason);
    return { type, result: 'error' };
  }

  /**
   * Asks for the code until `check` finds it right, and delivers the bank's answer. The code of an SMS fills the prompt,
   * which stays open until there is a code: an empty entry would cost an attempt.
   * Fails with "confirmCancel" when the customer closed the prompt, and with `{type, result: "leftAttempts"}` when he has
   * been signed out after too many wrong codes.
   */
  async enterCode<Answer extends ConfirmAnswer>(
    check: (code: string, settings: ConfirmSettings) => Promise<Answer>,
    first: ConfirmSettings,
    { ask, merge, preHeaderMessage, isFinal, left, notConfirmed }: CodeOptions<Answer> = {},
  ): Promise<Answer> {
    const { type } = first;
    const sms = new SmsCode();
    const accepts = ({ code }: { code?: string }): boolean => !!code?.trim() || sms.isKnown;
    ask ??= (text, attempts) => this.#alerts.showConfirmSmsAlert(text, attempts, preHeaderMessage, accepts);
    let settings = first;
    try {
      for (;;) {
        const text = settings.text || settings.message || first.text || first.message || '';
        const { code } = await ask(text, settings.leftAttempts, accepts);
        const received = sms.take();
        const answer = await check(code?.trim() || received, settings);
        // An empty answer counts as lost: the code may have been right.
        if (!isFilled(answer)) throw {};
        // Success is checked before the attempts: the last attempt may be the right code.
        if (isTruthy(answer.success)) return answer;
        const isBlocked = String(answer.leftAttempts) === '0';
        const isOver = !isBlocked && !!isFinal?.(answer);
        if (!isOver) notConfirmed?.();
        if (isBlocked) return await this.logout(type);
        left?.throwIfAborted();
        if (isOver) return answer;
        const userPasswdHashAlg = answer.userPasswdHashAlg || settings.userPasswdHashAlg;
        settings = { ...(merge && settings), ...answer, type, userPasswdHashAlg };
      }
    } finally {
      sms.stop();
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
    { type, userPasswdHashAlg }: ConfirmSettings,
    ids: Ids,
    docType: string,
    code: string,
    docModule = 'tarnisfl',
  ): Promise<string> {
    if (type !== 'NOTIFY_GOST') return code;
    const algorithm = userPasswdHashAlg || 'GOST3411-2012-256';
    const load = (id: string): Promise<Uint8Array> => this.#signedData(docModule, algorithm, docType, id);
    const [{ streebogDigest }, ...documents] = await Promise.all([import('./streebog'), ...[ids].flat().map(load)]);
    const hash = (bytes: Uint8Array): Uint8Array => streebogDigest(bytes, algorithm.endsWith('-512') ? 512 : 256);
    const hashes = [...documents, toBytes(code)].map(hash);
    return btoa(String.fromCharCode(...hash(Uint8Array.from(hashes.flatMap((bytes) => [...bytes])))));
  }

  /** Signs the customer out and tells him that no attempts are left. Always fails. */
  async logout(type: ConfirmationType): Promise<never> {
    await this.#auth.clearAuthInfo();
    await closeAllOverlays();
    this.#alerts.showBlockedAlert();
    throw { type, result: 'leftAttempts' };
  }

  async #signedData(docModule: string, libId: GostHashAlgorithm, docType: string, id: string): Promise<Uint8Array> {
    const params = query({ doc_module: docModule, lib_id: libId, doc_type: docType, doc_id: id });
    const uri = `rest/personal/document/signature/gostdata?${params}`;
    try {
      const data = await this.#api.get<string>(uri, { responseType: 'text' });
      // With a gateway's page in the digest the right code would be refused, and an attempt lost.
      if (isPage(data)) throw {};
      return toBytes(data);
    } catch (error) {
      // The code has not been sent: a plain failure, and no lost answer.
      throw isSilent(error) ? error : { errorText: failureText(error) };
    }
  }
}

const toBytes = (text: string): Uint8Array => new TextEncoder().encode(text);

const named = <One extends string, Many extends string>(ids: Ids, one: One, many: Many) =>
  ({ [Array.isArray(ids) ? many : one]: ids }) as Partial<Record<One, string>>;

/** Why no other code will help; undefined when another may. */
function finalReason({ message }: ConfirmAnswer): string | undefined {
  const [, refusal = '', reason] = /(\d*)\s*:\s*(.*)/s.exec(message ?? '') ?? [];
  return finalRefusals.has(refusal) ? reason || refusedWithoutWords : undefined;
}
