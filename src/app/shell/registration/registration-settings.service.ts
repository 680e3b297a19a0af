import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import type { FailedAnswer } from '@app/core/api/api.types';
import { isAnswer } from '@app/core/utils/errors';
import { getArray, getDocSetting, isTruthy } from '@app/core/utils/values';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import type { AgreeSettings } from '@app/core/settings/doc-setting.types';

/** The ways in which the bank can find the customer. The position is the bank's number for the mode. */
const modes = [
  { mode: 'CARD', title: 'По номеру банковской карты', icon: 'credit-card' },
  { mode: 'ACCOUNT', title: 'По номеру банковского счета', icon: 'account' },
  { mode: 'CONTRACT', title: 'По номеру банковского договора', icon: 'description' },
  { mode: 'PHONE_NUMBER', title: 'По номеру телефона', icon: 'phone' },
] as const;

export type RegistrationMode = (typeof modes)[number]['mode'];
export type RegistrationModeItem = (typeof modes)[number] & { id: number };

/** One entry of the personal data that the bank asks for. */
export interface FieldInfo {
  fieldName: string;
  show: boolean;
  required: boolean;
}

export interface RegistrationSettings {
  /** Off: the customer must turn to the bank. */
  enabled: boolean;
  modes: Partial<Record<RegistrationMode, boolean>>;
  agreeRules: AgreeSettings;
  fields: FieldInfo[];
}

interface SetupAnswer {
  modes?: string | string[];
  docSettings?: DocSetting | DocSetting[];
  fieldsInfo?: FieldInfoAnswer | FieldInfoAnswer[];
}

type FieldInfoAnswer = Record<keyof FieldInfo, unknown> & { fieldName: string };

@Injectable({ providedIn: 'root' })
export class RegistrationSettingsService {
  readonly #api = inject(ApiService);

  /** Fails when nobody can say whether the bank registers customers. */
  async getSettings(): Promise<RegistrationSettings> {
    try {
      return prepareSettings(await this.#api.publicGet('rest/public/client_registration/info/setup'));
    } catch (error) {
      if (isRefusal(error as FailedAnswer)) return prepareSettings();
      throw error;
    }
  }

  getRegistrationModes(settings: RegistrationSettings): RegistrationModeItem[] {
    return modes.map((item, id) => ({ ...item, id })).filter(({ mode }) => settings.modes[mode]);
  }
}

/** A bank that registers nobody may say so, or not have this address. One that is busy (429) says nothing about it. */
const isRefusal = ({ status, error }: FailedAnswer): boolean =>
  isAnswer(error) || (status >= 400 && status < 500 && ![408, 429].includes(status));

function prepareSettings(answer?: SetupAnswer | null): RegistrationSettings {
  const offered = getArray(answer?.modes);
  const settings = answer?.docSettings;
  const agreed = isTruthy(getDocSetting(settings, 'AGREE_RULES/ENABLED'));
  return {
    enabled: modes.some(({ mode }) => offered.includes(mode)),
    modes: Object.fromEntries(modes.map(({ mode }) => [mode, offered.includes(mode)])),
    agreeRules: agreed
      ? {
          enabled: true,
          text: getDocSetting(settings, 'AGREE_RULES/TEXT'),
          url: getDocSetting(settings, 'AGREE_RULES/URL'),
        }
      : { enabled: false },
    fields: getArray(answer?.fieldsInfo).map(({ fieldName, show, required }) => ({
      fieldName,
      show: isTruthy(show),
      required: isTruthy(required),
    })),
  };
}
