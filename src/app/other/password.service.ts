import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import type { ApiErrorBody } from '@app/core/api/api.types';
import { wrongSecret } from '@app/core/api/digest.service';
import { isSilent } from '@app/core/api/silent-errors';
import { AuthService } from '@app/core/auth/auth.service';
import { CustomerCache } from '@app/core/customer/customer-cache';
import { hexDigest, withSalt, type DigestName } from '@app/core/utils/digests';
import { getRecords, isTrue } from '@app/core/utils/values';

interface OldPassword {
  hashAlg?: string;
  salt?: string;
  hashedPassword?: string;
}

/** What the bank demands of a new password; a rule is on when its text is "true". */
export interface PasswordRules {
  passwordMinLength?: string;
  usePasswordDifferentRegister?: string;
  usePasswordDigits?: string;
  usePasswordSpecChar?: string;
  usePasswordDifferentLanguage?: string;
  passwordAllowedSymbols?: string;
  passwdHistoryData?: OldPassword[];
  hashPasswordAlg?: string;
  saltPassword?: string;
}

export interface PasswordHash {
  /** Lower-case hexadecimal. */
  hash: string;
  salt: string;
}

const path = 'rest/personal/userlogindata/passwd/change/v2';

const noAnswer = 'Связь с банком прервалась. Возможно, пароль уже изменён. Попробуйте ещё раз.';

/** True when the text holds at least one character of the kind. */
export const holds = {
  lower: (text: string) => /[a-zа-яё]/.test(text),
  upper: (text: string) => /[A-ZА-ЯЁ]/.test(text),
  cyrillic: (text: string) => /[А-Яа-яЁё]/.test(text),
  latin: (text: string) => /[A-Za-z]/.test(text),
  digit: (text: string) => /[0-9]/.test(text),
  letter: (text: string) => /[A-Za-zА-Яа-яЁё]/.test(text),
  special: (text: string) => /[^0-9A-Za-zА-Яа-яЁё\n\r\u2028\u2029]/.test(text),
};

/** What a password must have where the bank's rule is on. */
const demands: readonly [rule: keyof PasswordRules, what: string, isMet: (text: string) => boolean][] = [
  ['usePasswordDigits', 'букв', holds.letter],
  ['usePasswordDifferentRegister', 'строчных букв', holds.lower],
  ['usePasswordDifferentRegister', 'заглавных букв', holds.upper],
  ['usePasswordDifferentLanguage', 'русских букв', holds.cyrillic],
  ['usePasswordDifferentLanguage', 'латинских букв', holds.latin],
  ['usePasswordDigits', 'цифр', holds.digit],
  ['usePasswordSpecChar', 'специальных символов', holds.special],
];

/** Whether the text has only allowed symbols. A bank lists them, "abc!", or writes them as in a pattern: "a-z\d!". */
export const consistsOf = (text: string, allowed: string): boolean => {
  const symbols = allowed.replaceAll('\\w', '$&A-Za-z0-9_').replaceAll('\\d', '$&0-9');
  const ranges = symbols.match(/[a-z]-[a-z]|[а-я]-[а-я]|\d-\d/gi) ?? [];
  const isBetween = (symbol: string): boolean =>
    ranges.some((range) => range.charAt(0) <= symbol && symbol <= range.charAt(2));
  return [...text].every((symbol) => symbols.includes(symbol) || isBetween(symbol));
};

@Injectable({ providedIn: 'root' })
export class PasswordService {
  readonly #api = inject(ApiService);
  readonly #auth = inject(AuthService);
  readonly #rules = new CustomerCache<PasswordRules>();
  /** A change whose answer was lost: the new password may be in force. */
  readonly #unsure = new CustomerCache<PasswordHash & { readonly password: string; readonly replaces: string }>();

  get passwordRules(): PasswordRules | undefined {
    return this.#rules.peek('');
  }

  /** Whether the bank's rules are in place; never an error. */
  getPasswordRules(): Promise<boolean> {
    return this.#loadRules().then(
      () => true,
      () => false,
    );
  }

  /** The first rule that the new password breaks, in words. Silent as long as there are no rules. */
  passwordCheck(password: string | null | undefined): string | undefined {
    const rules = this.passwordRules;
    if (!password || !rules) return undefined;
    const text = password.trim();

    const minLength = Number(rules.passwordMinLength || 0);
    if (text && text.length < minLength) return `Пароль слишком короткий. Минимальная длина в символах: ${minLength}`;
    const missing = demands.filter(([rule, , isMet]) => isTrue(rules[rule]) && !isMet(text)).map(([, what]) => what);
    // Who lacks capitals needn't read that he lacks letters.
    const told = missing.filter((what) => !missing.some((other) => other.endsWith(` ${what}`)));
    if (told.length) return `Пароль слишком простой. Не хватает ${told.join(', ')}`;
    if (this.#isOldPassword(text, rules)) return 'Пароль уже использовался ранее';
    const allowed = rules.passwordAllowedSymbols;
    if (allowed && !consistsOf(text, allowed)) return `Пароль должен содержать только символы "${allowed}"`;
    return undefined;
  }

  /** The salt is drawn anew unless one is given. */
  hashPassword(password: string, algorithm?: string, salt?: string): PasswordHash {
    const used = salt || randomSalt();
    const digest: DigestName = algorithm === 'md5' || algorithm === 'sha512' ? algorithm : 'sha256';
    return { hash: hexDigest(digest, withSalt(password, used)), salt: used };
  }

  /** The bank takes hashes and salts only, and accepts with an empty answer. */
  async changePassword(oldPassword: string, newPassword: string): Promise<true> {
    const unsure = this.#unsure.peek('');
    const rules = (!unsure && this.passwordRules) || (await this.#loadRules());
    const algorithm = rules.hashPasswordAlg;
    const isInForce = ({ saltPassword }: PasswordRules, { salt }: PasswordHash): boolean => saltPassword === salt;
    const changed = unsure && isInForce(rules, unsure) ? unsure : undefined;
    if (changed?.password === newPassword) return this.#changed();
    // The customer goes on from the password that he knows to have been his.
    const current = changed?.replaces === oldPassword ? changed.password : oldPassword;
    const old = this.hashPassword(current, algorithm, rules.saltPassword);
    const fresh = this.hashPassword(newPassword, algorithm);
    const change = {
      oldHashAlg: algorithm,
      oldHashedPassword: old.hash,
      oldSalt: old.salt,
      newHashAlg: algorithm,
      newHashedPassword: fresh.hash,
      newSalt: fresh.salt,
    };
    const answer = await this.#api.post<unknown>(path, change).catch(async (error: ApiErrorBody | undefined) => {
      // The answer may have been lost after the change was made: the salt of the password in force shows which.
      if (error?.errorCode || error?.errorText || isSilent(error)) throw error;
      this.#unsure.set('', { ...fresh, password: newPassword, replaces: oldPassword });
      const now = await this.#loadRules().catch(() => undefined);
      if (!now || !isInForce(now, fresh)) throw { errorText: noAnswer };
    });
    if (!isEmpty(answer)) throw answer;
    return this.#changed();
  }

  /** Drops the cached rules: their salt and history belong to the old password. */
  #changed(): true {
    this.#rules.drop();
    this.#unsure.drop();
    return true;
  }

  #loadRules(): Promise<PasswordRules> {
    const load = async (): Promise<PasswordRules> => {
      const answer = await this.#ask();
      if (!answer || typeof answer !== 'object') throw answer;
      return { ...answer, passwdHistoryData: getRecords(answer.passwdHistoryData) };
    };
    return this.#rules.get('', load, true);
  }

  /** Who has no PIN yet signs with his password: after a lost answer with the new one too, if the bank takes it. */
  async #ask(): Promise<PasswordRules | null> {
    const unsure = this.#unsure.peek('');
    const identity = unsure && (await this.#auth.getAuthorizationData());
    if (!identity || identity.usePin) return this.#api.post(path, {});
    // Marked as a sign-in, a wrong password is sent only once: each time costs an attempt.
    const ask = (userPassword?: string): Promise<PasswordRules | null> =>
      this.#api.makeRequest({ method: 'post', uri: path, data: {} }, { ...identity, userPassword, isLogin: true });
    try {
      return await ask(identity.userPassword);
    } catch (error) {
      if (Number((error as ApiErrorBody | null)?.errorCode) !== wrongSecret) throw error;
    }
    const answer = await ask(unsure.password);
    this.#auth.userPassword$.next(unsure.password);
    return answer;
  }

  #isOldPassword(password: string, { passwdHistoryData = [] }: PasswordRules): boolean {
    return passwdHistoryData.some(
      ({ hashAlg, salt, hashedPassword }) => salt && this.hashPassword(password, hashAlg, salt).hash === hashedPassword,
    );
  }
}

const isEmpty = (answer: unknown): boolean =>
  answer === undefined ||
  answer === null ||
  answer === '' ||
  (typeof answer === 'object' && Object.keys(answer).length === 0);

const saltSymbols = 'abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789~`!@#$%^&*()_+-=[]:;<>?,./|';

/** 32 symbols, each with the same chance: bytes beyond the last whole multiple are drawn again. */
function randomSalt(): string {
  const limit = 256 - (256 % saltSymbols.length);
  let salt = '';
  while (salt.length < 32) {
    const [byte = limit] = crypto.getRandomValues(new Uint8Array(1));
    if (byte < limit) salt += saltSymbols.charAt(byte % saltSymbols.length);
  }
  return salt;
}
