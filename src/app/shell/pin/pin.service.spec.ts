import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { AuthService } from '@app/core/auth/auth.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { PinService } from './pin.service';

describe('PinService', () => {
  const get = vi.fn();
  const put = vi.fn();
  const showPinAlert = vi.fn();
  const clearAuthInfo = vi.fn();
  const params = { length: '4', salt: 'salt', hashAlgorithm: 'md5' };
  let service: PinService;

  beforeEach(() => {
    vi.clearAllMocks();
    put.mockReset();
    TestBed.configureTestingModule({
      providers: [
        { provide: ApiService, useValue: { get, put } },
        { provide: AuthService, useValue: { getDeviceId: async () => 'Redmi Note', clearAuthInfo } },
        { provide: AlertsService, useValue: { showPinAlert, showBlockedAlert: vi.fn() } },
      ],
    });
    service = TestBed.inject(PinService);
  });

  it.each([
    ['3', true],
    [6, true],
    ['2', false],
    [7, false],
    [undefined, false],
  ])('a PIN of %s digits: %s', async (length, good) => {
    get.mockResolvedValueOnce({ ...params, length });
    const loaded = service.loadPinParams();
    if (good) await expect(loaded).resolves.toMatchObject({ length });
    else await expect(loaded).rejects.toMatchObject({ errorText: expect.stringContaining('диапазону 3-6.') });
  });

  it('sends the salted hash, never the PIN, and needs no code where the bank wants none', async () => {
    put.mockResolvedValueOnce({ docId: '1', confirmData: { type: 'NONE', sysuser: 'phone-1' } });
    expect(await service.registerPin('2749', params)).toBe('phone-1');
    expect(put).toHaveBeenCalledExactlyOnceWith(
      'rest/personal/pin/register/v2?device_id=Redmi%20Note&salted_pin=dd261b7c047481f7a730ad5ffd8c0ca9',
    );
  });

  it.each([
    ['27491', params, 'Требуется ПИН длиной 4, указан 5'],
    ['2749', { ...params, hashAlgorithm: 'MD5' }, 'Алгоритм шифрования не MD5, поэтому не поддерживается'],
    ['2749', undefined, 'Missing PIN parameters'],
  ])('registers no PIN %s by %j', async (pin, given, errorText) => {
    await expect(service.registerPin(pin, given)).rejects.toEqual({ errorText });
    expect(put).not.toHaveBeenCalled();
  });

  it('asks for the code until it is right, with what the bank has said last', async () => {
    put
      .mockResolvedValueOnce({ docId: '1', confirmData: { type: 'NOTIFY', text: 'Код', leftAttempts: '0' } })
      // Only a refusal ends the attempts, not what was said before the first code.
      .mockResolvedValueOnce({ success: 'false' })
      .mockResolvedValueOnce({ success: 'false', leftAttempts: '2', message: 'Сбой' })
      .mockResolvedValueOnce({ success: 'false', text: 'Неверный код' })
      .mockResolvedValueOnce({ success: 'true', leftAttempts: '0', sysuser: 'phone-1' });
    for (const code of ['', '000', '001', '123']) showPinAlert.mockResolvedValueOnce({ code });

    expect(await service.registerPin('2749', params)).toBe('phone-1');
    expect(showPinAlert.mock.calls).toEqual([
      ['NOTIFY', 'Код', '0', expect.any(Function)],
      ['NOTIFY', 'Код', '0', expect.any(Function)],
      ['NOTIFY', 'Код', '2', expect.any(Function)],
      ['NOTIFY', 'Неверный код', '2', expect.any(Function)],
    ]);
    expect(put).toHaveBeenLastCalledWith('rest/personal/pin/confirm/v3', {
      ...{ deviceId: 'Redmi Note', type: 'NOTIFY', docId: '1', result: '123' },
    });
  });

  it('registers nothing by an answer that names no system user', async () => {
    put.mockResolvedValueOnce({ docId: '1', confirmData: { type: 'NONE' } });
    await expect(service.registerPin('2749', params)).rejects.toEqual({});
  });

  it('ends the session when no attempts are left', async () => {
    put
      .mockResolvedValueOnce({ docId: '1', confirmData: { type: 'NOTIFY' } })
      .mockResolvedValueOnce({ success: 'false', leftAttempts: 0 });
    showPinAlert.mockResolvedValueOnce({ code: '000' });
    await expect(service.registerPin('2749', params)).rejects.toEqual({ type: 'NOTIFY', result: 'leftAttempts' });
    expect(clearAuthInfo).toHaveBeenCalledOnce();
  });

  it('calls a PIN simple only when all of it is, not a part', () => {
    expect(['1111', '4321', '7890', '112233', '2580'].every((pin) => service.checkSimplePin(pin))).toBe(true);
    expect(['2749', '11112', '12348'].some((pin) => service.checkSimplePin(pin))).toBe(false);
  });
});
