import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { customerLeft } from '../api/silent-errors';

/** The time from one sign-out to the next. An answer requested in an earlier session must not be kept in this one. */
@Injectable({ providedIn: 'root' })
export class CustomerSession {
  readonly ended$ = new Subject<void>();
  /** He has entered his PIN: what is known from before the lock may be days old. */
  readonly resumed$ = new Subject<void>();

  #current = {};

  end(): void {
    this.#current = {};
    this.ended$.next();
  }

  /** Delivers the result only if the customer who asked for it has not signed out since. */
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
