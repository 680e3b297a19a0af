import { Injectable, InjectionToken, inject } from '@angular/core';
import { ApiService } from './api.service';
import type { HttpOptions } from './api.types';

const prefixes = {
  corporateMobile: 'rest/corp/',
  individualMobile: 'rest/personal/',
  portal: '',
} as const;

/** The kind of client. The bank serves each kind under a path prefix of its own. */
export const ApplicationType = new InjectionToken<keyof typeof prefixes>('ApplicationType', {
  providedIn: 'root',
  factory: () => 'individualMobile',
});

/** The bank's API for the form engine: paths are relative to the part that `ApplicationType` names. */
@Injectable({ providedIn: 'root' })
export class PrefixedApiService {
  readonly #api = inject(ApiService);
  readonly #prefix = prefixes[inject(ApplicationType)];

  get<T = unknown>(path: string, options?: HttpOptions): Promise<T> {
    return this.#api.get<T>(this.#prefix + path, options);
  }

  post<T = unknown>(path: string, body: unknown): Promise<T> {
    return this.#api.post<T>(this.#prefix + path, body);
  }

  /** @spare */
  put<T = unknown>(path: string, body?: unknown): Promise<T> {
    return this.#api.put<T>(this.#prefix + path, body);
  }

  delete<T = unknown>(path: string): Promise<T> {
    return this.#api.delete<T>(this.#prefix + path);
  }

  /** @spare */
  publicGet<T = unknown>(path: string): Promise<T> {
    return this.#api.publicGet<T>(path);
  }
}
