import { Injectable, inject } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { openOutside } from '@app/platform/browser';
import { environment } from '@env';
import { LocalStore } from './local-store.service';
import { LocalStorageKeys, type LocalSettings } from './storage.types';

type Key = keyof LocalSettings;

/** The settings of this phone, whoever signs in. */
@Injectable({ providedIn: 'root' })
export class SettingsService {
  readonly #store = inject(LocalStore);
  readonly #watched = new Map<Key, BehaviorSubject<unknown>>();
  #settings?: Promise<LocalSettings>;

  getSettings(): Promise<LocalSettings> {
    return (this.#settings ??= this.#load());
  }

  /** @spare */
  getAllSettings(): Promise<LocalSettings> {
    return this.getSettings();
  }

  async getSetting<K extends Key>(key: K): Promise<LocalSettings[K]> {
    return (await this.getSettings())[key];
  }

  /** Follows the setting for good. Undefined at first, and while it is not set. */
  getSettingWithSub<K extends Key>(key: K): BehaviorSubject<LocalSettings[K]> {
    let value$ = this.#watched.get(key);
    if (!value$) {
      value$ = new BehaviorSubject<unknown>(undefined);
      this.#watched.set(key, value$);
      void this.getSettings().then((settings) => value$!.next(settings[key]));
    }
    return value$ as BehaviorSubject<LocalSettings[K]>;
  }

  async setSetting<K extends Key>(key: K, value: LocalSettings[K]): Promise<void> {
    const settings = await this.getSettings();
    settings[key] = value;
    this.#watched.get(key)?.next(value);
    await this.#store.set(LocalStorageKeys.settings, JSON.stringify(settings));
  }

  /** @spare */
  async clearSettings(): Promise<void> {
    this.#settings = Promise.resolve({});
    await this.#store.remove(LocalStorageKeys.settings);
    for (const value$ of this.#watched.values()) value$.next(undefined);
  }

  openPrivacyPolicy(): void {
    void openOutside(environment.privacyPolicyUrl);
  }

  async #load(): Promise<LocalSettings> {
    const stored = await this.#store.get(LocalStorageKeys.settings);
    if (typeof stored !== 'string') return (stored as LocalSettings | undefined) ?? {};
    try {
      return (JSON.parse(stored) as LocalSettings | null) ?? {};
    } catch {
      return {};
    }
  }
}
