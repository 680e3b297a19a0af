import { Injectable, inject } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { environment } from '@env';
import { LocalStore } from '../storage/local-store.service';
import { LocalStorageKeys } from '../storage/storage.types';

/** Where the bank is. Testers may choose another address, which the phone remembers. */
@Injectable({ providedIn: 'root' })
export class ApiUrlService {
  readonly #store = inject(LocalStore);

  /** Without a trailing slash; empty until known. */
  readonly apiUrl$ = new BehaviorSubject('');
  readonly appVersion$ = new BehaviorSubject(environment.appVersion);
  readonly prodMode = environment.prodMode;

  constructor() {
    if (this.prodMode) this.setApiUrl(environment.API_URL, false);
    else void this.#restore();
  }

  get apiUrl(): string {
    return this.apiUrl$.value;
  }

  getApiUrl(): BehaviorSubject<string> {
    return this.apiUrl$;
  }

  setApiUrl(url: unknown, store = true): void {
    const address = this.removeSlash(String(url));
    this.apiUrl$.next(address);
    if (store && !this.prodMode) void this.#store.set(LocalStorageKeys.apiUrl, address);
  }

  removeSlash(url: string): string {
    return url.replace(/\/+$/, '');
  }

  /** @spare */
  getAppVersion(): BehaviorSubject<string> {
    return this.appVersion$;
  }

  async #restore(): Promise<void> {
    this.setApiUrl((await this.#store.get(LocalStorageKeys.apiUrl)) || environment.API_URL);
  }
}
