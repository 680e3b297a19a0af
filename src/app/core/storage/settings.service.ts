import { Injectable } from '@angular/core';
import type { BehaviorSubject } from 'rxjs';
import type { LocalSettings } from './storage.types';

@Injectable({ providedIn: 'root' })
export class SettingsService {
  getSettings(): Promise<LocalSettings> {
    return Promise.reject(new Error('not built yet'));
  }

  getAllSettings(): Promise<LocalSettings> {
    return this.getSettings();
  }

  getSetting<K extends keyof LocalSettings>(_key: K): Promise<LocalSettings[K]> {
    return Promise.reject(new Error('not built yet'));
  }

  /** Follows the setting for good. Undefined at first, and while it is not set. */
  getSettingWithSub<K extends keyof LocalSettings>(_key: K): BehaviorSubject<LocalSettings[K]> {
    throw new Error('not built yet');
  }

  setSetting<K extends keyof LocalSettings>(_key: K, _value: LocalSettings[K]): Promise<void> {
    return Promise.reject(new Error('not built yet'));
  }

  clearSettings(): Promise<void> {
    return Promise.reject(new Error('not built yet'));
  }

  openPrivacyPolicy(): void {
    throw new Error('not built yet');
  }
}
