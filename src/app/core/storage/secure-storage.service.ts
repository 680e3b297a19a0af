import { Injectable } from '@angular/core';
import { BehaviorSubject, Subject } from 'rxjs';
import type { FoundPin } from './storage.types';

@Injectable({ providedIn: 'root' })
export class SecureStorageService {
  /** True once the store can be used; nothing reads the sign-in identity before. */
  readonly ready$ = new BehaviorSubject(false);
  /** The screen lock is gone, or what was kept can no longer be read. */
  readonly logOutEvent$ = new Subject<void>();
  /** Runs the start-up again. */
  readonly sStorageReInitEvent$ = new Subject<void>();

  init(): Promise<void> {
    return Promise.reject(new Error('not built yet'));
  }

  /**
   * The stored value; the fallback when the key is missing or unreadable;
   * undefined when an empty value was stored on purpose.
   */
  get<T = string>(_key: string, _fallback: unknown = ''): Promise<T> {
    return Promise.reject(new Error('not built yet'));
  }

  set(_key: string, _value: unknown): Promise<boolean> {
    return Promise.reject(new Error('not built yet'));
  }

  remove(_key: string): Promise<boolean> {
    return Promise.reject(new Error('not built yet'));
  }

  keys(): Promise<string[]> {
    return Promise.reject(new Error('not built yet'));
  }

  getPin(): Promise<FoundPin> {
    return Promise.reject(new Error('not built yet'));
  }

  setPin(_pin: string): Promise<boolean> {
    return Promise.reject(new Error('not built yet'));
  }

  removePin(): Promise<boolean> {
    return Promise.reject(new Error('not built yet'));
  }

  /** Forgets the customer in every store; his picture only when asked to. */
  clearStoragesForLogOut(_clearPicture = false): Promise<void> {
    return Promise.reject(new Error('not built yet'));
  }
}
