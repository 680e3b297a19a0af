import { TestBed } from '@angular/core/testing';
import { network } from '@app/platform/network';
import { BehaviorSubject } from 'rxjs';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { AuthService } from '../auth/auth.service';
import { PinChange } from '../auth/pin-change.service';
import { NavigationService } from '../navigation/navigation.service';
import { ApiUrlService } from './api-url.service';
import { ApiService } from './api.service';
import { DigestService } from './digest.service';
import { PrefixedApiService } from './prefixed-api.service';
import { deviceIsNotRegistered } from './silent-errors';

const customer = { userIdentifier: 'anna', userPassword: 'secret' };

describe('ApiService', () => {
  const request = vi.fn();
  const clearAuthInfo = vi.fn();
  const root = vi.fn();
  const release = vi.fn();
  let api: ApiService;

  beforeEach(() => {
    vi.resetAllMocks();
    vi.useFakeTimers();
    const auth = { clearAuthInfo, getAuthorizationData: () => Promise.resolve(customer) };
    TestBed.configureTestingModule({
      providers: [
        { provide: DigestService, useValue: { request, setApiUrl: vi.fn() } },
        { provide: AuthService, useValue: auth },
        { provide: ApiUrlService, useValue: { apiUrl$: new BehaviorSubject('https://bank/api') } },
        { provide: NavigationService, useValue: { root, hold: () => release } },
        { provide: PinChange, useValue: { repeat: () => Promise.reject(deviceIsNotRegistered) } },
      ],
    });
    api = TestBed.inject(ApiService);
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  });

  it('signs as the customer, unless the request brings its own identity and password', async () => {
    const other = { userIdentifier: 'boris', userPassword: 'word' };
    for (const data of [other, { ...other, userPassword: '' }]) {
      await api.makeRequest({ method: 'get', uri: 'rest/x' }, data);
    }
    expect(request.mock.calls.map(([, , who]) => who)).toEqual([other, customer]);
  });

  it.each([
    [{ errorCode: '0' }, false],
    [{ errorCode: 0 }, true],
    [null, true],
  ])('takes the answer %j for a success: %s', async (answer, success) => {
    request.mockResolvedValue(answer);
    const outcome = api.get('rest/x');
    await (success ? expect(outcome).resolves : expect(outcome).rejects).toEqual(answer);
  });

  it('finds the refusal in place of a file or a text', async () => {
    const refusal = { errorCode: 5, errorText: 'Нет прав' };
    const body = new Blob([JSON.stringify(refusal)], { type: 'application/json;charset=UTF-8' });
    request.mockResolvedValueOnce(body).mockResolvedValueOnce({ status: 200, body });
    await expect(api.get('rest/x', { responseType: 'blob' })).rejects.toEqual(refusal);
    const whole = api.get('rest/x', { responseType: 'blob', observe: 'response' });
    await expect(whole).rejects.toMatchObject({ status: 200, error: refusal });

    request.mockResolvedValueOnce(JSON.stringify(refusal));
    await expect(api.get('rest/x', { responseType: 'text' })).rejects.toEqual(refusal);

    const file = new Blob(['{"data":1}'], { type: 'application/json' });
    request.mockResolvedValueOnce(file);
    expect(await api.get('rest/x', { responseType: 'blob' })).toBe(file);
  });

  it.each([
    [true, 1],
    [false, 0],
  ])('signs out when the bank does not know the phone any more; online: %s', async (online, times) => {
    vi.spyOn(network, 'isOnline').mockResolvedValue(online);
    request.mockRejectedValue(deviceIsNotRegistered);
    await expect(api.get('rest/x')).rejects.toBe(deviceIsNotRegistered);
    expect(clearAuthInfo).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(300);
    expect(clearAuthInfo.mock.calls).toEqual(Array(times).fill([true, true]));
    expect(root).toHaveBeenCalledTimes(times);
    expect(release).toHaveBeenCalledTimes(times);
  });

  it('puts the prefix of the application type before the path', async () => {
    await TestBed.inject(PrefixedApiService).post('doc_maker', {});
    expect(request).toHaveBeenCalledWith('post', 'rest/personal/doc_maker', customer, {}, undefined);
  });
});
