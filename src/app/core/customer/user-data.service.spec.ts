import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '../api/api.service';
import { SecureStorageService } from '../storage/secure-storage.service';
import { CustomerSession } from './customer-session';
import { UserDataService } from './user-data.service';

const face = new Blob(['face'], { type: 'image/png' });
const faceUrl = 'data:image/png;base64,ZmFjZQ==';

describe('UserDataService', () => {
  const get = vi.fn();
  const post = vi.fn();
  const store = new Map<string, unknown>();
  let data: UserDataService;

  beforeEach(() => {
    vi.resetAllMocks();
    store.clear();
    const secureStore = {
      get: (key: string, fallback: unknown = '') => Promise.resolve(store.has(key) ? store.get(key) : fallback),
      set: (key: string, value: unknown) => Promise.resolve(!!store.set(key, value)),
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: ApiService, useValue: { get, post } },
        { provide: SecureStorageService, useValue: secureStore },
      ],
    });
    data = TestBed.inject(UserDataService);
  });

  it('asks for the customer once and gives everybody a copy', async () => {
    get.mockResolvedValue({ id: '1', inn: '77' });
    (await data.getClientInfo()).inn = '88';
    expect(await data.getClientInfo()).toEqual({ id: '1', inn: '77' });
    expect(get).toHaveBeenCalledOnce();
    expect([data.checkClientInfoInn('77'), data.checkClientInfoInn('88')]).toEqual([true, false]);
    expect(store.get('clientInfo')).toEqual({ id: '1', inn: '77' });

    get.mockRejectedValue({ status: 502 });
    await expect(data.getClientInfo(true)).rejects.toEqual({ status: 502 });
    expect(await data.getClientInfo()).toEqual({ id: '1', inn: '77' });
  });

  it('knows nobody by an empty INN', async () => {
    await data.setClientInfo({ id: '1', inn: '' });
    expect(data.checkClientInfoInn('')).toBe(false);
  });

  it('gives the stored name and picture before the sign-in, and never replaces newer ones with them', async () => {
    store.set('clientInfo', { firstname: 'Анна' }).set('userPic', faceUrl);
    expect(await data.getClientInfoFromStorageOrCache()).toEqual({ firstname: 'Анна' });
    expect(await data.getUserPicFromStorageOrCache()).toEqual({ imageSrc: faceUrl });
    expect(get).not.toHaveBeenCalled();

    const fresh = Promise.withResolvers();
    get.mockReturnValue(fresh.promise);
    const asked = data.getClientInfo(true);
    await data.getClientInfoFromStorageOrCache();
    fresh.resolve({ firstname: 'Анна Мария' });
    await asked;
    expect(data.userData.clientInfo).toEqual({ firstname: 'Анна Мария' });
  });

  it('leaves nothing of one customer to the next, also when an answer comes late', async () => {
    get.mockResolvedValueOnce({ id: '1' });
    await data.getClientInfo();
    await data.setUserPic(faceUrl);
    const late = Promise.withResolvers();
    get.mockReturnValue(late.promise);
    const picture = data.getUserPic('1', true);

    TestBed.inject(CustomerSession).end();
    late.resolve({ body: face });
    expect(await picture).toEqual({});
    expect(await data.getClientInfoFromStorageOrCache()).toEqual({});
    expect(await data.getUserPicFromStorageOrCache()).toEqual({});
    expect([store.get('clientInfo'), store.get('userPic')]).toEqual([undefined, undefined]);
  });

  it.each([
    ['a picture', () => Promise.resolve({ body: face }), { imageSrc: faceUrl }, faceUrl],
    ['no picture', () => Promise.resolve({ status: 200, body: new Blob() }), {}, undefined],
    ['a text', () => Promise.resolve({ status: 200, body: new Blob(['x'], { type: 'text/plain' }) }), {}, 'old'],
    ['a page or a refusal', () => Promise.reject({ status: 200 }), {}, 'old'],
    ['that it keeps none', () => Promise.reject({ status: 404 }), { restError: true }, undefined],
    ['a failure', () => Promise.reject({ status: 500 }), {}, undefined],
  ])('takes %s from the bank', async (_, answer, delivered, kept) => {
    await data.setUserPic('old');
    get.mockImplementation(answer);
    expect(await data.getUserPic('1', true)).toEqual(delivered);
    expect(store.get('userPic')).toBe(kept);
  });

  it('takes a picture that was deleted on another phone off every screen', async () => {
    const told = vi.fn();
    data.avatarChange$.subscribe(told);
    get.mockResolvedValue({ status: 200, body: null });
    await data.getUserPic('1', true);
    expect(told).toHaveBeenCalledExactlyOnceWith({});
  });

  it('makes a list of every directory, and a copy of it for every caller', async () => {
    get.mockResolvedValueOnce({ id: '1' }).mockResolvedValueOnce(null);
    (await data.getServiceData('atms')).pop();
    expect(await data.getServiceData('atms')).toEqual([{ id: '1' }]);
    expect(await data.getServiceData('atms', false)).toEqual([]);
    expect(get).toHaveBeenCalledTimes(2);
  });

  it('takes an empty answer for a schedule without payments', async () => {
    get.mockResolvedValue(null);
    expect(await data.getPaymentSchedule('1')).toEqual({});
  });

  it('shows which bank a BIK belongs to', async () => {
    const additionalInfo = signal<{ title: string; value?: string }[]>([]);
    get.mockResolvedValue([{ bik: '0445' }, { bik: '044525225', name: 'Банк', corrAccount: '301' }]);
    await data.addAdditionalBikInfo('044525225', { additionalInfo });
    expect(get).toHaveBeenCalledWith('public/json?service=banks_ru&context=044525225');
    expect(additionalInfo().map(({ value }) => value)).toEqual(['Банк', '301']);
    expect(data.selectedBik$.value?.name).toBe('Банк');
  });

  it('puts the accounts of all correspondents into one list', async () => {
    const accounts = [{ accNumber: '1' }, {}];
    get.mockResolvedValue({
      corrDicElement: [{ fullname: 'А', accList: accounts }, { fullname: 'Б', accList: { accNumber: '2' } }, {}],
    });
    expect((await data.getCorrs()).accounts).toMatchObject([
      { accNumber: '1', fullname: 'А' },
      { accNumber: '2', fullname: 'Б' },
    ]);
  });
});
