import { randomInt } from 'node:crypto';
import type { Confirmation, ConfirmationType } from './area.ts';
import { hiddenPhone } from './customer.ts';

export interface ConfirmationOptions {
  id: string;
  type: ConfirmationType;
  phone: string;
  attempts: number;
  /** Any without it. */
  code: string;
  send: (code: string) => void;
  /** The digest that proves the code of a "NOTIFY_GOST". */
  digest: (code: string) => string;
}

/** One SMS code and its attempts. */
export class SmsConfirmation implements Confirmation {
  readonly id: string;
  readonly #options: ConfirmationOptions;
  readonly #code: string;
  #left: number;

  constructor(options: ConfirmationOptions) {
    this.id = options.id;
    this.#options = options;
    this.#code = options.code || String(randomInt(100_000, 1_000_000));
    this.#left = options.attempts;
    this.send();
  }

  get data(): Confirmation['data'] {
    const { type, phone } = this.#options;
    return {
      type,
      text: `Введите код, отправленный на номер ${hiddenPhone(phone)}.`,
      leftAttempts: String(this.#left),
      ...(type === 'NOTIFY_GOST' && { userPasswdHashAlg: 'GOST3411-2012-256' }),
    };
  }

  /** Sends the code (again). */
  send(): void {
    if (this.#options.type !== 'NONE') this.#options.send(this.#code);
  }

  check(result: string): ReturnType<Confirmation['check']> {
    const { type, digest } = this.#options;
    if (this.#left > 0) {
      this.#left--;
      const right = type === 'NOTIFY_GOST' ? digest(this.#code) : this.#code;
      if (type === 'NONE' || result === right) return { success: 'true', leftAttempts: String(this.#left) };
    }
    const message = this.#left ? 'Неверный код' : 'Попытки закончились';
    return { ...this.data, success: 'false', message, text: `${message}. ${this.data.text}` };
  }
}
