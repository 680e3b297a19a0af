import { Injectable, inject } from '@angular/core';
import { toDataUrl } from '@app/platform/base64';
import { BehaviorSubject, Subject } from 'rxjs';
import { ApiService } from '../api/api.service';
import type { FailedAnswer } from '../api/api.types';
import { customerLeft } from '../api/silent-errors';
import { SecureStorageService } from '../storage/secure-storage.service';
import { query } from '../utils/query';
import { getRecords, withTexts } from '../utils/values';
import { CustomerCache } from './customer-cache';
import { CustomerSession } from './customer-session';
import type {
  BankRecord,
  ClientInfo,
  CorrInfo,
  Correspondent,
  CorrespondentAccount,
  Correspondents,
  PaymentSchedule,
  TrustedDevice,
  UserPic,
} from './user-data.types';

const clientInfoKey = 'clientInfo';
const userPicKey = 'userPic';
const pictures = 'rest/personal/user_image';

/** The field of a form that holds a BIK. */
interface BankField {
  readonly additionalInfo: { set(rows: { title: string; value?: string }[]): void };
}

/**
 * What the bank knows about the signed-in customer, and the references that many screens share. His record and picture
 * are also kept on the phone, so that the PIN page can greet him.
 */
@Injectable({ providedIn: 'root' })
export class UserDataService {
  readonly #api = inject(ApiService);
  readonly #store = inject(SecureStorageService);
  readonly #session = inject(CustomerSession);

  readonly #client = new CustomerCache<ClientInfo>();
  readonly #picture = new CustomerCache<string>();
  readonly #schedules = new CustomerCache<PaymentSchedule>();
  readonly #corrs = new CustomerCache<Correspondents>();
  readonly #references = new CustomerCache<unknown>();

  /** The bank found last by its BIK. */
  readonly selectedBik$ = new BehaviorSubject<BankRecord | undefined>(undefined);
  /** The customer has a new picture, or none any more. */
  readonly avatarChange$ = new Subject<UserPic>();

  /** What is in memory now, without a request. */
  readonly userData: { readonly clientInfo?: ClientInfo };

  constructor() {
    const client = this.#client;
    this.userData = {
      get clientInfo() {
        return client.peek(clientInfoKey);
      },
    };
    this.#session.ended$.subscribe(() => {
      this.selectedBik$.next(undefined);
      void this.#store.set(clientInfoKey, undefined);
      void this.#store.set(userPicKey, undefined);
    });
  }

  async getClientInfo(force = false): Promise<ClientInfo> {
    const known = this.userData.clientInfo;
    // Also while a newer record is on its way, or hasn't come: no order waits for it.
    if (known && !force) return { ...known };
    const load = async (): Promise<ClientInfo> => {
      const record = withTexts(await this.#session.own(this.#api.get<ClientInfo>('rest/personal/client_info')));
      await this.#store.set(clientInfoKey, record);
      return record;
    };
    return { ...(await this.#client.get(clientInfoKey, load, force)) };
  }

  setClientInfo(answer: ClientInfo): Promise<boolean> {
    const record = withTexts(answer);
    this.#client.set(clientInfoKey, record);
    return this.#store.set(clientInfoKey, record);
  }

  /** Without a request: also before the sign-in. */
  async getClientInfoFromStorageOrCache(): Promise<ClientInfo> {
    const known = this.userData.clientInfo;
    if (known) return { ...known };
    const stored = await this.#session.own(this.#store.get<ClientInfo | undefined>(clientInfoKey, undefined));
    // A record that is on its way from the bank is newer, and stays.
    if (stored) void this.#client.get(clientInfoKey, () => Promise.resolve(stored));
    return { ...stored };
  }

  checkClientInfoInn(inn: string): boolean {
    return !!inn && this.userData.clientInfo?.inn === inn;
  }

  async getUserPic(clientId: string | undefined, force = false): Promise<UserPic> {
    const known = this.#picture.peek(userPicKey);
    if (known && !force) return { imageSrc: known };
    const uri = `${pictures}?${query({ id: clientId })}`;
    try {
      const asked = this.#api.get<Blob | null>(uri, { responseType: 'blob', observe: 'response' });
      const { body } = await this.#session.own(asked);
      if (!body?.size) return await this.#dropPicture();
      // A text, a page or a refusal in place of the picture doesn't tell that there is none.
      if (body.type && !body.type.includes('image')) return {};
      return await this.setUserPic(await this.#session.own(toDataUrl(body)));
    } catch (error) {
      const status = (error as FailedAnswer | undefined)?.status;
      if (error === customerLeft || status === 200) return {};
      if (status !== 404) return this.setUserPic(undefined);
      await this.#dropPicture();
      return { restError: true };
    }
  }

  /** The picture goes under "file". */
  async uploadUserPic(body: FormData): Promise<UserPic> {
    try {
      const answer = await this.#api.post<{ link?: string } | null>(pictures, body);
      if (answer?.link) return await this.getUserPic((await this.getClientInfo()).id, true);
    } catch (error) {
      if (error === customerLeft) return {};
    }
    return this.setUserPic(undefined);
  }

  async removePic(): Promise<boolean> {
    try {
      await this.#api.delete(pictures);
    } catch {
      return false;
    }
    await this.#dropPicture();
    return true;
  }

  /** There is none any more: what shows it learns that, too. */
  #dropPicture(): Promise<UserPic> {
    this.avatarChange$.next({});
    return this.setUserPic(undefined);
  }

  /** @spare */
  async refreshUserDataAndUserPic(): Promise<UserPic> {
    return this.getUserPic((await this.getClientInfo(true)).id, true);
  }

  async setUserPic(dataUrl: string | undefined): Promise<UserPic> {
    if (dataUrl) this.#picture.set(userPicKey, dataUrl);
    else this.#picture.drop();
    await this.#store.set(userPicKey, dataUrl);
    return dataUrl ? { imageSrc: dataUrl } : {};
  }

  /** Without a request: also before the sign-in. */
  async getUserPicFromStorageOrCache(): Promise<UserPic> {
    const load = (): Promise<string> => this.#store.get<string>(userPicKey);
    const picture = await this.#picture.get(userPicKey, load);
    return picture ? { imageSrc: picture } : {};
  }

  /**
   * An object with one member, the document (or several) under the name of its model.
   * @spare
   */
  getDocById<T = Record<string, unknown>>(
    docType: string,
    ids: string | readonly string[],
    docModule = 'tarnisfl',
  ): Promise<T> {
    return this.#ask('document/byid', { doc_module: docModule, doc_type: docType, doc_ids: ids });
  }

  /** A private person as payee. */
  getCorr(accountNumber: string, corrType?: string): Promise<CorrInfo> {
    return this.#ask('other_corr/acc', { account_number: accountNumber, corr_type: corrType || undefined });
  }

  getClientInfoByCard(cardNumber: string): Promise<CorrInfo> {
    return this.#ask('other_corr/card', { card_number: cardNumber });
  }

  /** An organisation or entrepreneur as payee. */
  getCorrInfoByAccNumber(accountNumber: string): Promise<CorrInfo> {
    return this.#ask('corr_info/search', { account_number: accountNumber });
  }

  getCorrInfoByCardNumber(cardNumber: string): Promise<CorrInfo> {
    return this.#ask('corr_info/search', { card_number: cardNumber });
  }

  getCorrInfoByPhone(phone: string): Promise<CorrInfo> {
    return this.#ask('other_corr/phone', { phoneNumber: phone });
  }

  /** The records of a public dictionary. Every caller gets a copy of the cached list. */
  async getServiceData<T = Record<string, unknown>>(service: string, useCache = true): Promise<T[]> {
    const uri = `public/json?${query({ service })}`;
    const load = async (): Promise<T[]> => getRecords(await this.#api.get<T | T[]>(uri));
    return [...((await this.#references.get(uri, load, !useCache)) as T[])];
  }

  async getDictionary<T = Record<string, unknown>>(name: string, useCache = true): Promise<T> {
    const uri = `rest/public/cust/dictionary/${encodeURIComponent(name)}`;
    return { ...((await this.#references.get(uri, () => this.#api.get<T>(uri), !useCache)) as T) };
  }

  /** @spare */
  getSysInfo<T = Record<string, unknown>>(): Promise<T> {
    return this.#api.get<T>('rest/public/system-info');
  }

  async getBankBiks(search: string): Promise<BankRecord[]> {
    const uri = `public/json?${query({ service: 'banks_ru', context: search.trim() })}`;
    return getRecords(await this.#api.get<BankRecord | BankRecord[]>(uri));
  }

  /** Finds the bank and shows it under the field, if its BIK is still the one that stands there. */
  async addAdditionalBikInfo(bik: string, field?: BankField, isWanted = (): boolean => true): Promise<void> {
    if (!field) return;
    const banks = await this.getBankBiks(bik).catch(() => []);
    const bank = banks.find((found) => found.bik === bik);
    if (bank && isWanted()) this.showBank(bank, field);
  }

  showBank(bank: BankRecord, field: BankField): void {
    this.selectedBik$.next(bank);
    const rows = [
      { title: 'Банк получателя', value: bank.name },
      { title: 'Кор. счет банка получателя', value: bank.corrAccount },
      { title: 'Населенный пункт банка', value: bank.place },
    ];
    field.additionalInfo.set(rows.filter(({ value }) => value));
  }

  getPaymentSchedule(accountId: string, force = false): Promise<PaymentSchedule> {
    const load = async (): Promise<PaymentSchedule> =>
      (await this.#ask<PaymentSchedule | null>('payment_schedule', { account_id: accountId })) ?? {};
    return this.#schedules.get(accountId, load, force);
  }

  /** @spare */
  getCorrs(limit?: number): Promise<Correspondents> {
    const load = async (): Promise<Correspondents> =>
      extractCorrs(await this.#ask('document/list', { doc_module: 'tarnisfl', doc_type: 'client_corr', limit }));
    return this.#corrs.get(String(limit), load);
  }

  getDevices(): Promise<{ deviceList?: TrustedDevice | TrustedDevice[] }> {
    return this.#api.get('rest/personal/pin/devices');
  }

  deleteDevice(id: string): Promise<unknown> {
    return this.#api.delete(`rest/personal/pin/device/remove/${encodeURIComponent(id)}`);
  }

  deleteDevices(deviceList: readonly Pick<TrustedDevice, 'id'>[]): Promise<unknown> {
    return this.#api.post('rest/personal/pin/remove/devices', { deviceList });
  }

  /**
   * Forgets everything in memory but the picture.
   * @spare
   */
  clearAll(): void {
    for (const cache of [this.#client, this.#schedules, this.#corrs, this.#references]) cache.drop();
  }

  #ask<T>(path: string, params: Parameters<typeof query>[0]): Promise<T> {
    return this.#api.get<T>(`rest/personal/${path}?${query(params)}`);
  }
}

/** The payees, and all their accounts in one list. */
function extractCorrs(answer: { corrDicElement?: Correspondent | Correspondent[] } | null): Correspondents {
  const corrList = getRecords<Correspondent>(answer?.corrDicElement);
  const accounts = corrList.flatMap(({ accList, fullname, inn, kpp, status, corrType }): CorrespondentAccount[] => {
    const own = Array.isArray(accList)
      ? accList.filter(({ accNumber }) => accNumber)
      : getRecords<CorrespondentAccount>(accList);
    return own.map((account) => ({ ...account, fullname, inn, kpp, status, corrType }));
  });
  return { corrList, accounts };
}
