import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

export interface TransferPullRedirect {
  doc?: unknown;
  isRedirect: boolean;
  noRedirectMessage?: string;
}

@Injectable({ providedIn: 'root' })
export class SbpService {
  readonly transferPullDocId$ = new BehaviorSubject<string>('');
  readonly transferPullBankMemberId$ = new BehaviorSubject<string>('');
  readonly sbpayTokenIntentId$ = new BehaviorSubject<string>('');
  readonly sbpQrUrl$ = new BehaviorSubject<string>('');
  readonly sbpSubUrl$ = new BehaviorSubject<string>('');
  readonly sbpAgreement$ = new BehaviorSubject<boolean>(false);

  geTransferPullRedirectData(): Promise<TransferPullRedirect> {
    return Promise.reject(new Error('not built yet'));
  }
}
