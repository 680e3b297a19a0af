import { Injectable, inject } from '@angular/core';
import { isAndroid } from '@app/platform/native';
import { environment } from '@env';
import { ApiService } from '../api/api.service';

interface SystemInfo {
  deprecatedVersionMobileiOS?: unknown;
  deprecatedVersionMobileAndroid?: unknown;
}

export interface VersionCheckResult {
  readonly ios: readonly string[];
  readonly android: readonly string[];
  readonly isDeprecated: boolean;
  readonly os: 'ios' | 'android';
  readonly currentVersion: string;
}

@Injectable({ providedIn: 'root' })
export class DeviceService {
  readonly #api = inject(ApiService);

  /** Whether the bank still serves this version; undefined when the bank does not say. */
  async checkVersion(): Promise<VersionCheckResult | undefined> {
    const info = await this.#api.publicGet<SystemInfo | undefined>('rest/public/system-info');
    if (!info) return undefined;
    const os = isAndroid() ? 'android' : 'ios';
    const outdated = {
      ios: versions(info.deprecatedVersionMobileiOS),
      android: versions(info.deprecatedVersionMobileAndroid),
    };
    const currentVersion = environment.appVersion;
    return { ...outdated, isDeprecated: outdated[os].includes(currentVersion), os, currentVersion };
  }
}

const versions = (list: unknown): string[] =>
  typeof list === 'string' ? list.split(',').map((version) => version.trim()) : [];
