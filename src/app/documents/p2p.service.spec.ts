import { TestBed } from '@angular/core/testing';
import { bytesToHex } from '@noble/hashes/utils.js';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { P2pService } from './p2p.service';
import type { P2pTokenRequest } from './p2p.types';

const bytes = (base64: string): Uint8Array<ArrayBuffer> => Uint8Array.from(atob(base64), (char) => char.charCodeAt(0));
const base64 = (data: ArrayBuffer | Uint8Array): string => btoa(String.fromCharCode(...new Uint8Array(data)));
const number = (data: Uint8Array): bigint => BigInt(`0x${bytesToHex(data)}`);

describe('P2pService', () => {
  const api = { get: vi.fn(), post: vi.fn(), delete: vi.fn() };
  let p2p: P2pService;

  beforeEach(() => {
    vi.resetAllMocks();
    TestBed.configureTestingModule({ providers: [{ provide: ApiService, useValue: api }] });
    p2p = TestBed.inject(P2pService);
  });

  it('is available while the provider says so; a failed ping changes nothing', async () => {
    api.get.mockResolvedValueOnce({ success: 'true' });
    expect([await p2p.ping(), p2p.serviceAvailable()]).toEqual([true, true]);
    api.get.mockRejectedValueOnce(new Error('500'));
    await expect(p2p.ping()).rejects.toThrow();
    expect(p2p.serviceAvailable()).toBe(true);
    api.get.mockResolvedValueOnce({});
    expect([await p2p.ping(), p2p.serviceAvailable()]).toEqual([false, false]);
  });

  it.each([
    ['false', 'credit'],
    ['true', 'debit'],
    [undefined, 'debit'],
  ])('forgets a card with pay %s as a %s card', async (pay, kind) => {
    await p2p.removeToken({ pay, token: 'a&b' });
    expect(api.delete).toHaveBeenCalledWith(`rest/personal/best2pay/token/${kind}?token=a%26b`);
  });

  describe('gives a typed card to the provider', () => {
    const algorithm = {
      name: 'RSA-OAEP',
      hash: 'SHA-256',
      modulusLength: 2048,
      publicExponent: Uint8Array.of(1, 0, 1),
    };
    const pair = crypto.subtle.generateKey(algorithm, true, ['encrypt', 'decrypt']);

    /** Decrypts the request as the provider does, with its private key. */
    async function open(request: P2pTokenRequest): Promise<(text: string) => Promise<string>> {
      const { n, d } = await crypto.subtle.exportKey('jwk', (await pair).privateKey);
      const [modulus, exponent] = [n!, d!].map((value) => number(bytes(value.replace(/-/g, '+').replace(/_/g, '/'))));
      let [base, padded] = [number(bytes(request.key)), 1n];
      for (let rest = exponent; rest; rest >>= 1n, base = (base * base) % modulus) {
        if (rest & 1n) padded = (padded * base) % modulus;
      }
      // 00 is lost in the number: 02, at least eight bytes of padding, 00, the 24 characters of the key.
      const [, secret] = /^2(?:(?!00)..){8,}00(.{48})$/.exec(padded.toString(16))!;
      const text = secret.replace(/../g, (byte) => String.fromCharCode(parseInt(byte, 16)));
      const key = await crypto.subtle.importKey('raw', bytes(text), 'AES-CBC', false, ['decrypt']);
      return async (cipher) => {
        const vector = { name: 'AES-CBC', iv: new Uint8Array(16) };
        return new TextDecoder().decode(await crypto.subtle.decrypt(vector, key, bytes(cipher)));
      };
    }

    beforeEach(() => api.post.mockResolvedValue({ bin: '220012', token: 't' }));

    it.each(['as it is', 'in armour', 'bare'])('under a public key %s', async (form) => {
      const der = new Uint8Array(await crypto.subtle.exportKey('spki', (await pair).publicKey));
      // The first 24 bytes of a 2048-bit key are only its header.
      const key = base64(form === 'bare' ? der.slice(24) : der);
      api.get.mockResolvedValue(
        form === 'in armour' ? `-----BEGIN PUBLIC KEY-----\n${key}\n-----END PUBLIC KEY-----\n` : key,
      );
      await p2p.registerCard({ number: '2200 1200 0000 1234', term: '07/29', save: true, name: 'Моя' });
      const [path, body] = api.post.mock.lastCall as [string, P2pTokenRequest];
      expect(path).toBe('rest/personal/best2pay/token/encrypted/debit');
      expect(body).toMatchObject({ save: true, description: 'Моя' });
      const read = await open(body);
      expect(await Promise.all([body.pan, body.month!, body.year!].map(read))).toEqual([
        '2200120000001234',
        '07',
        '29',
      ]);
    });

    it('without a term as one that money can only go to; an answer without a card is a failure', async () => {
      api.get.mockResolvedValue(base64(await crypto.subtle.exportKey('spki', (await pair).publicKey)));
      api.post.mockResolvedValue({ errorText: 'Неверный номер' });
      await expect(p2p.registerCard({ number: '2200120000001234' })).rejects.toEqual({ errorText: 'Неверный номер' });
      const [path, body] = api.post.mock.lastCall as [string, object];
      expect(path).toBe('rest/personal/best2pay/token/encrypted/credit');
      expect(Object.keys(body)).toEqual(['rsaCipher', 'aesCipher', 'key', 'pan']);
    });
  });
});
