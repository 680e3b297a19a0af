import { Injectable } from '@angular/core';

export interface VersionCheckResult {
  readonly ios: readonly string[];
  readonly android: readonly string[];
  readonly isDeprecated: boolean;
  readonly os: 'ios' | 'android';
  readonly currentVersion: string;
}

@Injectable({ providedIn: 'root' })
export class DeviceService {
  /** Whether the bank still serves this version; undefined when the bank does not say. */
  checkVersion(): Promise<VersionCheckResult | undefined> {
    return Promise.reject(new Error('not built yet'));
  }
}
