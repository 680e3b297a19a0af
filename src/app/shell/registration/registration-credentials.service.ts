import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import type { ApiErrorBody } from '@app/core/api/api.types';
import { query } from '@app/core/utils/query';
import { isTrue } from '@app/core/utils/values';
import { PasswordService, consistsOf, holds } from '@app/other/password.service';
import type { RegistrationAnswer } from './registration-personal.service';

export interface PasswordComplexitySettings {
  passwordMinLength?: number;
  passwordAllowedSymbols?: string;
  needSimplePassCheck: boolean;
  usePasswordDifferentLanguage: boolean;
  usePasswordDifferentRegister: boolean;
  usePasswordDigits: boolean;
  usePasswordSpecChar: boolean;
}

export interface CredentialsSettings {
  hashAlg?: string;
  passwordComplexity: PasswordComplexitySettings;
}

export const PasswordComplexityLevel = {
  WEAK: 'Слабый пароль',
  NORMAL: 'Хороший пароль',
  STRONG: 'Отличный пароль',
} as const;
export type PasswordComplexityLevel = (typeof PasswordComplexityLevel)[keyof typeof PasswordComplexityLevel];

export interface PasswordComplexityCheck {
  passed: boolean;
  level: PasswordComplexityLevel;
  /** The rules that are on, each with whether the password meets it. */
  list: { title: string; check: boolean; value: string }[];
}

type Rule = keyof PasswordComplexitySettings;
type Texts = Partial<Record<Rule | 'systemHashPasswordAlg', string>>;

/** In the order the customer reads them. A length or a set of symbols that is not demanded counts as kept. */
const checks: readonly [Rule, string, (password: string, settings: PasswordComplexitySettings) => boolean][] = [
  [
    'passwordMinLength',
    'Минимальная длина в символах:',
    (password, { passwordMinLength }) => password.length >= (passwordMinLength ?? 0),
  ],
  [
    'usePasswordDifferentRegister',
    'Наличие символов разного регистра',
    (password) => holds.lower(password) && holds.upper(password),
  ],
  ['needSimplePassCheck', 'Наличие букв', (password) => holds.digit(password) && holds.letter(password)],
  ['usePasswordDigits', 'Наличие цифр', holds.digit],
  ['usePasswordSpecChar', 'Наличие специальных символов', holds.special],
  [
    'usePasswordDifferentLanguage',
    'Наличие символов кириллицы и латиницы',
    (password) => holds.cyrillic(password) && holds.latin(password),
  ],
  [
    'passwordAllowedSymbols',
    'Разрешенные символы:',
    (password, { passwordAllowedSymbols: allowed }) => !allowed || (!!password && consistsOf(password, allowed)),
  ],
];

const strongLength = 10;
const strongShare = 0.8;

/** Login and password that a new customer chooses for himself. */
@Injectable({ providedIn: 'root' })
export class RegistrationCredentialsService {
  readonly #api = inject(ApiService);
  readonly #passwords = inject(PasswordService);

  async getPasswordSettings(registration: RegistrationAnswer): Promise<CredentialsSettings> {
    const answer = await this.#api.post<Texts>(path(registration), {});
    return {
      hashAlg: answer.systemHashPasswordAlg,
      passwordComplexity: {
        passwordMinLength: answer.passwordMinLength ? Number(answer.passwordMinLength) : undefined,
        passwordAllowedSymbols: answer.passwordAllowedSymbols,
        needSimplePassCheck: isTrue(answer.needSimplePassCheck),
        usePasswordDifferentLanguage: isTrue(answer.usePasswordDifferentLanguage),
        usePasswordDifferentRegister: isTrue(answer.usePasswordDifferentRegister),
        usePasswordDigits: isTrue(answer.usePasswordDigits),
        usePasswordSpecChar: isTrue(answer.usePasswordSpecChar),
      },
    };
  }

  checkPasswordComplexity(password: string, settings: PasswordComplexitySettings): PasswordComplexityCheck {
    const all = checks.map(([rule, title, keeps]) => ({ rule, title, check: keeps(password, settings) }));
    const list = all
      .filter(({ rule }) => settings[rule])
      .map(({ rule, title, check }) => ({
        title,
        check,
        value: settings[rule] === true ? '' : String(settings[rule]),
      }));
    const passed = list.every(({ check }) => check);
    const share = all.filter(({ check }) => check).length / all.length;
    const strong = password.length >= strongLength && share > strongShare;
    const { WEAK, NORMAL, STRONG } = PasswordComplexityLevel;
    return { passed, list, level: !passed ? WEAK : strong ? STRONG : NORMAL };
  }

  /** The bank gets the hash of the password alone. */
  async createCredentials(
    registration: RegistrationAnswer,
    username: string,
    password: string,
    hashAlg?: string,
  ): Promise<void> {
    const { hash, salt } = this.#passwords.hashPassword(password, hashAlg);
    const answer = await this.#api.post<({ error?: unknown } & ApiErrorBody) | null>(path(registration), {
      ...{ username, password: hash, hashAlg, salt },
    });
    if (answer?.error || answer?.errorMessage) throw answer;
  }
}

const path = ({ docId, clientUuid }: RegistrationAnswer): string =>
  `rest/public/client_registration/login_pass_input?${query({ id: docId, clientUuid })}`;
