import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { customerLeft } from '../api/silent-errors';

/** The time from one sign-out to the next. Whatever was asked for in an earlier one must not be kept in this. */
@Injectable({ providedIn: 'root' })
export class CustomerSession {
  readonly ended$ = new Subject<void>();

  #current = {};

  end(): void {
    this.#current = {};
    this.ended$.next();
  }

  /** Delivers the answer to the customer who asked; to nobody else. */
  async own<T>(work: Promise<T>): Promise<T> {
    const asked = this.#current;
    const settled = await work.then(
      (value) => ({ value }),
      (error: unknown) => ({ error }),
    );
    if (asked !== this.#current) throw customerLeft;
    if ('error' in settled) throw settled.error;
    return settled.value;
  }
}
