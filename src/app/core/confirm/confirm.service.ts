import { Injectable } from '@angular/core';
import type { ConfirmOptions, ConfirmResult } from './confirm.types';

@Injectable({ providedIn: 'root' })
export class ConfirmService {
  confirmDocument(
    _ids: string | string[],
    _docType = 'document',
    _options: ConfirmOptions = {},
    _docModule = 'tarnisfl',
  ): Promise<ConfirmResult> {
    return Promise.reject(new Error('not built yet'));
  }
}
