import { Injectable } from '@angular/core';
import type { ConfirmOptions, ConfirmResult, ConfirmSettings, ConfirmationType } from './confirm.types';

/** Has the customer confirm what he ordered. */
@Injectable({ providedIn: 'root' })
export class ConfirmService {
  /** The code of the last SMS, until the next confirmation starts. */
  smsCode = '';

  confirmDocument(
    _ids: string | string[],
    _docType = 'document',
    _options: ConfirmOptions = {},
    _docModule = 'tarnisfl',
  ): Promise<ConfirmResult> {
    return Promise.reject(new Error('not built yet'));
  }

  /** The code as the bank wants it: as typed, or hashed together with the documents' data. */
  prepareCodeByType(
    _settings: ConfirmSettings,
    _ids: string | string[],
    _docType: string,
    _code: string,
  ): Promise<string> {
    return Promise.reject(new Error('not built yet'));
  }

  /** Signs the customer out and tells him that no attempts are left. Always fails. */
  logout(_type: ConfirmationType): Promise<never> {
    return Promise.reject(new Error('not built yet'));
  }

  /** From now on the code of an incoming SMS fills the open prompt. */
  startSMS(): void {}

  stopSMS(): void {}
}
