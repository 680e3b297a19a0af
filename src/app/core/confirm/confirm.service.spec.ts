import { TestBed } from '@angular/core/testing';
import { smsInBrowser } from '@app/platform/sms';
import { AlertsService } from '../alerts/alerts.service';
import { utf8ToBytes } from '@noble/hashes/utils.js';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '../api/api.service';
import { confirmCancel } from '../api/silent-errors';
import { AuthService } from '../auth/auth.service';
import { ConfirmService } from './confirm.service';
import type { ConfirmAnswer, ConfirmSettings } from './confirm.types';
import { streebogDigest } from './streebog';

const ask = { type: 'NOTIFY', text: 'Введите код', leftAttempts: '3' };

describe('ConfirmService', () => {
  const get = vi.fn();
  const put = vi.fn();
  const prompt = vi.fn();
  const showUnsuccessAlert = vi.fn();
  const showBlockedAlert = vi.fn();
  const clearAuthInfo = vi.fn();
  let confirm: ConfirmService;

  beforeEach(() => {
    vi.resetAllMocks();
    get.mockResolvedValue(ask);
    prompt.mockResolvedValue({ code: '1234' });
    const alerts = { showConfirmSmsAlert: prompt, showUnsuccessAlert, showBlockedAlert };
    TestBed.configureTestingModule({
      providers: [
        { provide: ApiService, useValue: { get, put } },
        { provide: AlertsService, useValue: alerts },
        { provide: AuthService, useValue: { clearAuthInfo } },
      ],
    });
    confirm = TestBed.inject(ConfirmService);
  });

  const sent = (): unknown[] => put.mock.calls.map(([, body]) => body);
  const outcome = (ids: string | string[] = '7'): Promise<unknown> =>
    confirm.confirmDocument(ids).catch((error: unknown) => error);

  it('asks for no second code when the customer has left the screen', async () => {
    const screen = new AbortController();
    put.mockImplementation(() => {
      screen.abort(confirmCancel);
      return Promise.resolve({ success: 'false', leftAttempts: '2', message: 'Неверный код' });
    });
    await expect(confirm.confirmDocument('7', undefined, { left: screen.signal })).rejects.toBe(confirmCancel);
    expect(prompt).toHaveBeenCalledOnce();
  });

  it('asks for no code where the bank wants none', async () => {
    get.mockResolvedValue({ type: 'NONE' });
    const options = { replaceDocumentUrl: true, restart: true };
    expect(await confirm.confirmDocument(['7', '8'], 'doc_pay', options)).toEqual({ type: 'NONE', result: 'success' });
    expect(get).toHaveBeenCalledWith('rest/personal/doc_pay/confirmation/request?docIds=7;8&restart=true');
    expect(prompt).not.toHaveBeenCalled();
  });

  it('tells that it cannot confirm by a password', async () => {
    get.mockResolvedValue({ ...ask, type: 'USER_PASSWORD' });
    expect(await outcome()).toEqual({ errorText: 'Тип подтверждения не поддерживается (USER_PASSWORD)' });
  });

  it('keeps the prompt open until there is a code', async () => {
    put.mockResolvedValue({ success: 'true' });
    prompt.mockImplementation(async (_text, _left, _header, accepts: (entry: object) => boolean) => {
      expect(['', ' ', undefined].map((code) => accepts({ code }))).toEqual([false, false, false]);
      await new Promise((resolve) => setTimeout(resolve));
      smsInBrowser.receive('Код 5678');
      expect(accepts({ code: '' })).toBe(true);
      return { code: '' };
    });
    await outcome();
    expect(sent()).toMatchObject([{ result: '5678' }]);
  });

  it.each([undefined, null, '', 'OK', {}, { type: 1 }])('confirms nothing when the bank answers %j', async (answer) => {
    get.mockResolvedValue(answer);
    expect(await outcome()).toEqual({});
  });

  it('asks again after a wrong code, with what the bank says then', async () => {
    put.mockResolvedValueOnce({ success: 'false', message: 'Неверный код', leftAttempts: '2' });
    put.mockResolvedValueOnce({ success: 'true', leftAttempts: '1' });
    expect(await outcome()).toEqual({ type: 'NOTIFY', result: 'success' });
    expect(prompt.mock.calls.map(([text, left]) => [text, left])).toEqual([
      ['Введите код', '3'],
      ['Неверный код', '2'],
    ]);
    expect(sent()).toEqual(Array(2).fill({ type: 'NOTIFY', result: '1234', docId: '7' }));
  });

  it.each([
    ['the last attempt is right', { success: 'true', leftAttempts: '0' }, { result: 'success' }, 0, 0],
    ['no attempts are left', { success: 'false', leftAttempts: 0 }, { result: 'leftAttempts' }, 1, 0],
    ['the bank refuses for good', { success: 'false', message: '3033: Нет денег' }, { result: 'error' }, 0, 1],
  ])('ends when %s', async (_, answer, result, signOuts, refusals) => {
    put.mockResolvedValue(answer);
    expect(await outcome()).toEqual({ type: 'NOTIFY', ...result });
    expect(clearAuthInfo).toHaveBeenCalledTimes(signOuts);
    expect(showBlockedAlert).toHaveBeenCalledTimes(signOuts);
    expect(showUnsuccessAlert.mock.calls).toEqual(Array(refusals).fill(['Нет денег']));
  });

  it('sends nothing when the customer closes the prompt, and a code once when its answer is lost', async () => {
    prompt.mockRejectedValueOnce(confirmCancel);
    expect(await outcome()).toBe(confirmCancel);
    expect(put).not.toHaveBeenCalled();
    put.mockRejectedValueOnce({}).mockResolvedValueOnce(null).mockResolvedValueOnce('OK');
    expect([await outcome(), await outcome(), await outcome()]).toEqual([{}, {}, {}]);
    expect(put).toHaveBeenCalledTimes(3);
  });

  it('hashes the code with the documents in the order of their numbers', async () => {
    const gost = { ...ask, type: 'NOTIFY_GOST', userPasswdHashAlg: 'GOST3411-2012-512' };
    get.mockImplementation((uri: string) => Promise.resolve(/doc_id=(\d+)/.exec(uri)?.[1] ?? gost));
    put.mockResolvedValue({ success: 'true' });
    await outcome(['12', '3']);

    expect(get).toHaveBeenCalledWith(
      'rest/personal/document/signature/gostdata?doc_module=tarnisfl&lib_id=GOST3411-2012-512&doc_type=document&doc_id=3',
      { responseType: 'text' },
    );
    const parts = ['3', '12', '1234'].flatMap((text) => [...streebogDigest(utf8ToBytes(text), 512)]);
    const result = btoa(String.fromCharCode(...streebogDigest(Uint8Array.from(parts), 512)));
    expect(sent()).toEqual([{ type: 'NOTIFY_GOST', result, docIds: ['3', '12'] }]);
  });

  it('keeps the size of the digest until the bank names another', async () => {
    const check = vi.fn(async (_code: string, { userPasswdHashAlg }: ConfirmSettings): Promise<ConfirmAnswer> => {
      sizes.push(userPasswdHashAlg);
      return refusals.shift() ?? { success: 'true' };
    });
    const sizes: unknown[] = [];
    const refusals: ConfirmAnswer[] = [{ userPasswdHashAlg: '' as never }, { userPasswdHashAlg: 'GOST3411-2012-256' }];
    await confirm.enterCode(check, { type: 'NOTIFY_GOST', userPasswdHashAlg: 'GOST3411-2012-512' });
    expect(sizes).toEqual(['GOST3411-2012-512', 'GOST3411-2012-512', 'GOST3411-2012-256']);
  });

  it.each([[() => Promise.reject({})], [() => Promise.resolve('<html>')]])(
    'sends no code without the data that it signs',
    async (load) => {
      get.mockImplementation((uri: string) =>
        uri.includes('gostdata') ? load() : Promise.resolve({ type: 'NOTIFY_GOST' }),
      );
      expect(await outcome()).toEqual({ errorText: 'Ошибка сервера' });
      expect(put).not.toHaveBeenCalled();
    },
  );

  describe('an incoming SMS', () => {
    const alert = document.createElement('ion-alert');
    let input: HTMLInputElement;

    /** A prompt that stands open while the messages arrive; the customer taps "OK" on what it holds then. */
    const receive = async (...texts: string[]): Promise<{ code: string }> => {
      await new Promise((resolve) => setTimeout(resolve));
      const [early, ...late] = texts;
      smsInBrowser.receive(early);
      input = document.createElement('input');
      alert.replaceChildren(input);
      document.body.append(alert);
      dispatchEvent(new Event('ionAlertDidPresent'));
      late.forEach((text) => smsInBrowser.receive(text));
      return { code: input.value };
    };

    afterEach(() => alert.remove());

    it.each([
      ['fills the prompt', ['Ваш код 5678, никому его не сообщайте'], '5678'],
      ['may write the code with marks', ['Код: 48-21.'], '4821'],
      ['counts only with a code', ['Баланс 5678 рублей', 'Промокод ЛЕТО20 ждёт', 'Код 89123456789'], ''],
      ["of a stranger does not keep the bank's out", ['Ваш промокод 2026', 'Код 567890 подтверждает'], '567890'],
    ])('%s', async (_, texts, code) => {
      prompt.mockImplementation(() => receive(...texts));
      put.mockResolvedValue({ success: 'true' });
      await outcome();
      expect(sent()).toMatchObject([{ result: code }]);
    });

    it('fills only one prompt, and leaves the customer free to type a longer code', async () => {
      prompt.mockImplementationOnce(() => receive('Код 5678')).mockImplementationOnce(() => receive('Баланс 100'));
      put.mockResolvedValueOnce({ success: 'false' }).mockResolvedValueOnce({ success: 'true' });
      await outcome();
      expect(sent()).toMatchObject([{ result: '5678' }, { result: '' }]);

      prompt.mockImplementationOnce(() => receive('Код 5678'));
      put.mockResolvedValueOnce({ success: 'true' });
      await outcome();
      expect(input.maxLength).toBe(4);
      input.dispatchEvent(new Event('input'));
      expect(input.maxLength).toBe(-1);
    });
  });
});
