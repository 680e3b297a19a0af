import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import type { ApiRequest, AuthorizationData } from '@app/core/api/api.types';
import { AuthService } from '@app/core/auth/auth.service';
import { CustomerSession } from '@app/core/customer/customer-session';
import { PasswordService, type PasswordRules } from './password.service';

describe('PasswordService', () => {
  const post = vi.fn();
  let service: PasswordService;

  beforeEach(() => {
    post.mockReset();
    const makeRequest = ({ uri, data }: ApiRequest, { userPassword }: AuthorizationData) =>
      post(uri, data, userPassword);
    TestBed.configureTestingModule({ providers: [{ provide: ApiService, useValue: { post, makeRequest } }] });
    service = TestBed.inject(PasswordService);
  });

  const use = async (rules: PasswordRules) => {
    post.mockResolvedValueOnce(rules);
    expect(await service.getPasswordRules()).toBe(true);
  };

  const short = 'Пароль слишком короткий. Минимальная длина в символах: 8';
  const simple = 'Пароль слишком простой. Не хватает ';

  it.each<[PasswordRules, string, string | undefined]>([
    [{ passwordMinLength: '8' }, '  1234567  ', short],
    [{ passwordMinLength: '8' }, '12345678', undefined],
    [{ passwordMinLength: '8', usePasswordDigits: 'true' }, '   ', `${simple}букв, цифр`],
    [{ passwdHistoryData: '' as never }, '   ', undefined],
    [{ usePasswordDigits: 'true' }, '12345678', `${simple}букв`],
    [{ usePasswordDigits: 'true' }, '1234567я', undefined],
    [{ usePasswordDigits: '1' }, 'abc', undefined],
    [{ usePasswordDifferentRegister: 'true' }, 'ёЖ', undefined],
    [{ usePasswordDifferentRegister: 'true' }, 'ёж', `${simple}заглавных букв`],
    [
      { usePasswordDifferentRegister: 'true', usePasswordDigits: 'true' },
      '1!',
      `${simple}строчных букв, заглавных букв`,
    ],
    [{ usePasswordSpecChar: 'true' }, 'a b', undefined],
    [{ usePasswordSpecChar: 'true' }, 'a1ё', `${simple}специальных символов`],
    [{ usePasswordDifferentLanguage: 'true' }, 'abc', `${simple}русских букв`],
    [{ passwordAllowedSymbols: 'a-c' }, 'a-c', undefined],
    [{ passwordAllowedSymbols: '[A-Za-z0-9]' }, 'Zarya2027', undefined],
    [{ passwordAllowedSymbols: '\\w!' }, 'Zarya_2027!', undefined],
    [{ passwordAllowedSymbols: 'a-c)-+' }, 'abc*', 'Пароль должен содержать только символы "a-c)-+"'],
  ])('by the rules %j the password "%s" gets: %s', async (rules, password, message) => {
    await use(rules);
    expect(service.passwordCheck(password)).toBe(message);
  });

  it('knows earlier passwords by their own algorithm and salt, also when the bank sends a single one', async () => {
    const hashedPassword = '41b28710e220f2d34bc7b4f801792b2d';
    await use({ passwdHistoryData: { hashAlg: 'md5', salt: 's', hashedPassword } as never });
    expect(service.passwordCheck(' Old1 ')).toBe('Пароль уже использовался ранее');
    expect(service.passwordCheck('Old2')).toBeUndefined();
  });

  it('hashes as the bank does, with a fresh salt unless one is given', () => {
    expect(service.hashPassword('pass', 'md5', 'salt').hash).toBe('1e7fdc5dddd38305a3780aaa00d23108');
    const [one, other] = [service.hashPassword('pass'), service.hashPassword('pass')];
    expect(one.salt).toHaveLength(32);
    expect(one.hash).toHaveLength(64);
    expect(one).not.toEqual(other);
  });

  it('changes the password by hashes alone, and counts only an empty answer as success', async () => {
    await use({ hashPasswordAlg: 'sha256', saltPassword: 'old salt' });
    post.mockResolvedValueOnce({ errorText: 'Нет' });
    await expect(service.changePassword('old ', 'new')).rejects.toEqual({ errorText: 'Нет' });
    post.mockResolvedValueOnce({});
    expect(await service.changePassword('old ', 'new')).toBe(true);

    const [, sent] = post.mock.lastCall!;
    expect(Object.keys(sent)).toEqual([
      ...['oldHashAlg', 'oldHashedPassword', 'oldSalt', 'newHashAlg', 'newHashedPassword', 'newSalt'],
    ]);
    expect(sent.oldHashedPassword).toBe(service.hashPassword('old ', 'sha256', 'old salt').hash);
    expect(service.passwordRules).toBeUndefined();
  });

  it.each([
    ['the rules tell that it was made', [{ saltPassword: 'new' }], [true]],
    ['nobody answers, until the next try finds it made', [undefined, { saltPassword: 'new' }], [undefined, true]],
    ['it is made later', [{ saltPassword: 'old' }, { saltPassword: 'new' }], [undefined, true]],
  ])('a change whose answer is lost is made once: %s', async (_, told, outcomes) => {
    await use({ saltPassword: 'old' });
    const changes: { newSalt: string }[] = [];
    const rules = [...told];
    post.mockImplementation((_path: string, body: { newSalt?: string }) => {
      if (body.newSalt) changes.push(body as { newSalt: string });
      const next = body.newSalt ? undefined : rules.shift();
      if (!next) return Promise.reject({});
      return Promise.resolve(next.saltPassword === 'new' ? { saltPassword: changes[0].newSalt } : next);
    });
    for (const outcome of outcomes) {
      expect(await service.changePassword('old', 'new').catch(() => undefined)).toBe(outcome);
    }
    expect(changes).toHaveLength(1);
  });

  it('an expired password that was changed without an answer gives way to the new one, also to a third', async () => {
    const auth = TestBed.inject(AuthService);
    await auth.setPrimaryAuthorizationData('anna', 'old');
    await use({ saltPassword: 'old' });
    let inForce = { password: 'old', salt: 'old' };
    let answers = false;
    post.mockImplementation((_path: string, body: Record<string, string>, signedWith = auth.userPassword$.value) => {
      if (signedWith !== inForce.password) return Promise.reject({ errorCode: 1010 });
      if (!body['newSalt']) return answers ? Promise.resolve({ saltPassword: inForce.salt }) : Promise.reject({});
      expect(body['oldHashedPassword']).toBe(service.hashPassword(inForce.password, undefined, inForce.salt).hash);
      inForce = { password: answers ? 'third' : 'new', salt: body['newSalt'] };
      return answers ? Promise.resolve({}) : Promise.reject({});
    });
    await expect(service.changePassword('old', 'new')).rejects.toMatchObject({
      errorText: expect.stringContaining('уже изменён') as string,
    });
    answers = true;
    expect(await service.changePassword('old', 'third')).toBe(true);
    expect(inForce.password).toBe('third');
  });

  it('forgets the rules at the sign-out', async () => {
    await use({ passwordMinLength: '8' });
    TestBed.inject(CustomerSession).end();
    expect(service.passwordCheck('1')).toBeUndefined();
  });
});
