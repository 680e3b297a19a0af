import { Injectable, type WritableSignal } from '@angular/core';
import { BehaviorSubject, Subject } from 'rxjs';
import type {
  BankRecord,
  ClientInfo,
  CorrInfo,
  Correspondents,
  PaymentSchedule,
  TrustedDevice,
  UserPic,
} from './user-data.types';

const later = (): Promise<never> => Promise.reject(new Error('not built yet'));

/** What the bank knows about the signed-in customer, and the references that many screens share. */
@Injectable({ providedIn: 'root' })
export class UserDataService {
  /** The bank found last by its BIK. */
  readonly selectedBik$ = new BehaviorSubject<BankRecord | undefined>(undefined);
  /** The customer has a new picture, or none any more. */
  readonly avatarChange$ = new Subject<UserPic>();

  /** What is in memory now, without a request. */
  readonly userData: { readonly clientInfo?: ClientInfo } = {};

  getClientInfo(_force = false): Promise<ClientInfo> {
    return later();
  }

  setClientInfo(_record: ClientInfo | undefined): Promise<boolean> {
    return later();
  }

  /** Without a request: also before the sign-in. */
  getClientInfoFromStorageOrCache(): Promise<ClientInfo> {
    return later();
  }

  checkClientInfoInn(_inn: string): boolean {
    return false;
  }

  getUserPic(_clientId: string | undefined, _force = false): Promise<UserPic> {
    return later();
  }

  /** The picture goes under "file". */
  uploadUserPic(_body: FormData): Promise<UserPic> {
    return later();
  }

  removePic(): Promise<boolean> {
    return later();
  }

  refreshUserDataAndUserPic(): Promise<UserPic> {
    return later();
  }

  setUserPic(_dataUrl: string | undefined): Promise<UserPic> {
    return later();
  }

  /** Without a request: also before the sign-in. */
  getUserPicFromStorageOrCache(): Promise<UserPic> {
    return later();
  }

  /** An object with one member, the document (or several) under the name of its model. */
  getDocById<T = Record<string, unknown>>(
    _docType: string,
    _ids: string | readonly string[],
    _docModule = 'tarnisfl',
  ): Promise<T> {
    return later();
  }

  /** A private person as payee. */
  getCorr(_accountNumber: string, _corrType?: string): Promise<CorrInfo> {
    return later();
  }

  getClientInfoByCard(_cardNumber: string): Promise<CorrInfo> {
    return later();
  }

  /** An organisation or entrepreneur as payee. */
  getCorrInfoByAccNumber(_accountNumber: string): Promise<CorrInfo> {
    return later();
  }

  getCorrInfoByCardNumber(_cardNumber: string): Promise<CorrInfo> {
    return later();
  }

  getCorrInfoByPhone(_phone: string): Promise<CorrInfo> {
    return later();
  }

  /** A list of its own for every caller. */
  getServiceData<T = Record<string, unknown>>(_service: string, _useCache = true): Promise<T[]> {
    return later();
  }

  getDictionary<T = Record<string, unknown>>(_name: string, _useCache = true): Promise<T> {
    return later();
  }

  getSysInfo<T = Record<string, unknown>>(): Promise<T> {
    return later();
  }

  getBankBiks(_search: string): Promise<BankRecord[]> {
    return later();
  }

  /** Shows under the field which bank the BIK belongs to. */
  addAdditionalBikInfo(
    _bik: string,
    _field?: { additionalInfo: WritableSignal<{ title: string; value: string }[] | undefined> },
  ): Promise<void> {
    return later();
  }

  /** An empty record when it cannot be had. */
  getPaymentSchedule(_accountId: string, _force = false): Promise<PaymentSchedule> {
    return later();
  }

  getCorrs(_limit?: number): Promise<Correspondents> {
    return later();
  }

  getDevices(): Promise<{ deviceList?: TrustedDevice | TrustedDevice[] }> {
    return later();
  }

  deleteDevice(_id: string): Promise<unknown> {
    return later();
  }

  deleteDevices(_devices: readonly Pick<TrustedDevice, 'id'>[]): Promise<unknown> {
    return later();
  }

  clearAll(): void {}
}
