import { Injectable, inject } from '@angular/core';
import { ApiService } from '../api/api.service';
import { CustomerCache } from '../customer/customer-cache';
import { query } from '../utils/query';
import { isTruthy } from '../utils/values';
import type { ServerResource, ServerSettingKey } from './server-setting-keys';

type SettingValue = number | string | boolean | undefined;
type ResourceAnswer = Readonly<Record<string, SettingValue>>;

/** The bank's switches. Each resource is asked for once in a session. */
@Injectable({ providedIn: 'root' })
export class ServerSettingsService {
  readonly #api = inject(ApiService);
  readonly #resources = new CustomerCache<ResourceAnswer>();

  /** @spare */
  readonly servicesFL = 'SERVICES/FL';
  /** @spare */
  readonly servicesExternal = 'SERVICES/EXTERNAL';
  /** @spare */
  readonly servicesCOMMON = 'SERVICES/COMMON';

  loadResource(resource?: ServerResource): Promise<ResourceAnswer> {
    const path = 'rest/personal/system/property';
    return this.#api.get<ResourceAnswer>(resource ? `${path}?${query({ resource })}` : path);
  }

  getResource(resource: ServerResource, force = false): Promise<ResourceAnswer> {
    return this.#resources.get(resource, () => this.loadResource(resource), force);
  }

  getSettingValue<R extends ServerResource, K extends ServerSettingKey<R>>(
    resource: R,
    key: K,
    force = false,
  ): Promise<Record<K, SettingValue>> {
    return this.getSettingsValues(resource, [key], force);
  }

  async getSettingsValues<R extends ServerResource, K extends ServerSettingKey<R>>(
    resource: R,
    keys: readonly K[],
    force = false,
  ): Promise<Record<K, SettingValue>> {
    const answer = await this.getResource(resource, force);
    return pick(keys, (key) => answer?.[key]);
  }

  /** On is 1, "1", true and "true"; nothing else. */
  readonly checkIfSettingIsEnabledOrNot = isTruthy;

  getBooleanSetting<R extends ServerResource, K extends ServerSettingKey<R>>(
    resource: R,
    key: K,
    force = false,
  ): Promise<Record<K, boolean>> {
    return this.getBooleanSettings(resource, [key], force);
  }

  async getBooleanSettings<R extends ServerResource, K extends ServerSettingKey<R>>(
    resource: R,
    keys: readonly K[],
    force = false,
  ): Promise<Record<K, boolean>> {
    const values = await this.getSettingsValues(resource, keys, force);
    return pick(keys, (key) => this.checkIfSettingIsEnabledOrNot(values[key]));
  }

  async isEnabledSetting<R extends ServerResource>(resource: R, key: ServerSettingKey<R>): Promise<boolean> {
    return (await this.getBooleanSetting(resource, key))[key];
  }

  /** As the bank told it last, also while it is asked anew. */
  wasEnabledSetting<R extends ServerResource>(resource: R, key: ServerSettingKey<R>): boolean | undefined {
    const answer = this.#resources.peek(resource);
    return answer && this.checkIfSettingIsEnabledOrNot(answer[key]);
  }

  /** @spare */
  clearSettingsCache(): void {
    this.#resources.drop();
  }
}

function pick<K extends string, V>(keys: readonly K[], value: (key: K) => V): Record<K, V> {
  return Object.fromEntries(keys.map((key) => [key, value(key)])) as Record<K, V>;
}
