import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import type { ApiErrorBody } from '@app/core/api/api.types';
import { AuthService } from '@app/core/auth/auth.service';
import { ConfirmService } from '@app/core/confirm/confirm.service';
import type { ConfirmAnswer, ConfirmSettings } from '@app/core/confirm/confirm.types';
import { hexDigest, withSalt } from '@app/core/utils/digests';
import { query } from '@app/core/utils/query';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { SimplePinList } from './simple-pins';

/** What the bank demands of a PIN on this phone. */
export interface PinParams {
  /** A whole number, at times sent as text. */
  length: number | string;
  salt: string;
  hashAlgorithm: string;
}

interface Registration {
  docId: string;
  confirmData: ConfirmSettings & { sysuser?: string };
}

interface Confirmation extends ConfirmAnswer {
  sysuser?: string;
}

const MIN_PIN_LENGTH = 3;
const MAX_PIN_LENGTH = 6;
const PIN_DOC_TYPE = 'doc_free_format';

/** Registers the PIN of this phone. The bank gets its salted hash, never the PIN. */
@Injectable({ providedIn: 'root' })
export class PinService {
  readonly #alerts = inject(AlertsService);
  readonly #api = inject(ApiService);
  readonly #auth = inject(AuthService);
  readonly #confirm = inject(ConfirmService);

  async loadPinParams(): Promise<PinParams> {
    const device_id = await this.#auth.getDeviceId();
    const params = await this.#api.get<PinParams>(`rest/personal/pin/request_parameters?${query({ device_id })}`);
    const length = Number(params.length);
    if (!(length >= MIN_PIN_LENGTH && length <= MAX_PIN_LENGTH)) {
      const range = `${MIN_PIN_LENGTH}-${MAX_PIN_LENGTH}`;
      refuse(`Длина ПИН-кода не соответствует поддерживаемому диапазону ${range}.`);
    }
    return params;
  }

  checkSimplePin(pin: string): boolean {
    return SimplePinList.has(pin);
  }

  /** Delivers the system user that the bank issues for this phone. */
  async registerPin(pin: string, params: PinParams | undefined): Promise<string> {
    const device_id = await this.#auth.getDeviceId();
    if (!params) refuse('Missing PIN parameters');
    const salted_pin = saltedPin(pin, params);
    const { docId, confirmData } = await this.#api.put<Registration>(
      `rest/personal/pin/register/v2?${query({ device_id, salted_pin })}`,
    );
    switch (confirmData.type) {
      case 'NONE':
        return issued(confirmData);
      case 'NOTIFY':
      case 'NOTIFY_GOST':
        return this.#confirmByCode(docId, confirmData);
      default:
        return refuse(`Установленный метод подтверждения регистрации не поддерживается: ${confirmData.type}`);
    }
  }

  async #confirmByCode(docId: string, settings: ConfirmSettings): Promise<string> {
    const { type } = settings;
    const deviceId = await this.#auth.getDeviceId();
    const reply = await this.#confirm.enterCode(
      async (code, asked) => {
        const result = await this.#confirm.prepareCodeByType(asked, docId, PIN_DOC_TYPE, code);
        const body = { deviceId, type, docId, result };
        return this.#api.put<Confirmation>('rest/personal/pin/confirm/v3', body);
      },
      settings,
      { merge: true, ask: (text, left, accepts) => this.#alerts.showPinAlert(type, text || undefined, left, accepts) },
    );
    return issued(reply);
  }
}

/** The system user from the bank's answer. Without one the PIN would open nothing, so that is a failure. */
function issued({ sysuser }: { sysuser?: string }): string {
  if (!sysuser) throw {};
  return sysuser;
}

/** Fails in the form of the bank's own refusals, so that the page shows the text. */
function refuse(errorText: string): never {
  throw { errorText } satisfies ApiErrorBody;
}

/** The bank builds the same digest from the answer to its challenge whenever the PIN is used. */
function saltedPin(pin: string, { length, salt, hashAlgorithm }: PinParams): string {
  if (Number(length) !== pin.length) refuse(`Требуется ПИН длиной ${length}, указан ${pin.length}`);
  if (hashAlgorithm !== 'md5') refuse('Алгоритм шифрования не MD5, поэтому не поддерживается');
  return hexDigest('md5', withSalt(pin, salt));
}
