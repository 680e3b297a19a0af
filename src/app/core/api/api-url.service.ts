import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { environment } from '@env';

@Injectable({ providedIn: 'root' })
export class ApiUrlService {
  /** Without a trailing slash; empty until known. */
  readonly apiUrl$ = new BehaviorSubject('');
  readonly appVersion$ = new BehaviorSubject(environment.appVersion);
  readonly prodMode = environment.prodMode;

  get apiUrl(): string {
    return this.apiUrl$.value;
  }

  getApiUrl(): BehaviorSubject<string> {
    return this.apiUrl$;
  }

  setApiUrl(_url: string, _store = true): void {
    throw new Error('not built yet');
  }

  removeSlash(url: string): string {
    return url.replace(/\/+$/, '');
  }

  getAppVersion(): BehaviorSubject<string> {
    return this.appVersion$;
  }
}
