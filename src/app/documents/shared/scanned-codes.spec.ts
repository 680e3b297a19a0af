import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { UserDataService } from '@app/core/customer/user-data.service';
import { SecureStorageService } from '@app/core/storage/secure-storage.service';
import { PaymentsService } from '../payments.service';
import { ScannedCodes } from './scanned-codes';
import { UnansweredOrders } from './unanswered-orders';

describe('ScannedCodes', () => {
  const scanAnew = { errorCode: '3011', errorText: 'Отсканируйте QR-код ещё раз' };
  const isUsed = {
    errorCode: '3011',
    errorText: 'Нельзя оплатить по этому QR-коду. Прежде чем платить другим способом, проверьте историю операций',
  };
  const getDataFromQRCode = vi.fn();
  let stored: unknown;

  /** The app starts, and a customer signs in. */
  function start(customer = 'anna', spent: readonly string[] = []): ScannedCodes {
    const store = {
      getForSure: async () => stored,
      set: async (_: string, it: unknown) => (stored = it),
    };
    TestBed.resetTestingModule().configureTestingModule({
      providers: [
        { provide: PaymentsService, useValue: { getDataFromQRCode } },
        { provide: SecureStorageService, useValue: store },
        { provide: UnansweredOrders, useValue: { isSpent: async (id: string) => spent.includes(id) } },
        { provide: UserDataService, useValue: { getClientInfo: async () => ({ id: customer }) } },
      ],
    });
    return TestBed.inject(ScannedCodes);
  }

  beforeEach(() => {
    stored = undefined;
    getDataFromQRCode.mockReset().mockResolvedValueOnce({ id: '7', amount: '250' });
  });

  it.each([
    ['the document of the scan while that is open', [], { id: '8', amount: '250' }, '7', 1],
    ['one new document when that may be paid', ['7'], { id: '8', amount: '250' }, '8', 2],
    ['no document with another sum', ['7'], { id: '8', amount: '900' }, scanAnew, 3],
    ['no document a second time', ['7'], { id: '7', amount: '250' }, isUsed, 3],
    ['nothing of a till that has no bill', ['7'], { status: 'UPDATE', amount: '250' }, scanAnew, 3],
    ['nothing when the bank reads a paid code no more', ['7'], { errorCode: '3121' }, isUsed, 3],
    ['nothing when the bank can’t be reached', ['7'], {}, {}, 3],
  ])('gives a payment %s', async (_, spent: string[], next, expected, scans) => {
    getDataFromQRCode.mockImplementation(() => ('amount' in next ? Promise.resolve(next) : Promise.reject(next)));
    const codes = start('anna', spent);
    await codes.read('S09GRQ==');
    const document = () => codes.complete('7', async (id) => id).catch((error: unknown) => error);
    expect([await document(), await document()]).toEqual([expected, expected]);
    expect(getDataFromQRCode.mock.calls).toEqual(Array(scans).fill(['S09GRQ==']));
  });

  it.each([
    ['his history once he has gone on to pay by it', 'S09GRQ==', 'anna', { errorCode: '3121' }, isUsed],
    ['his history, too, when the bank knows nothing of it any more', 'S09GRQ==', 'anna', undefined, isUsed],
    ['another way when he has paid by another one', 'S05JR0k=', 'anna', { errorCode: '3121' }, { errorCode: '3121' }],
    ['another way when it was another customer', 'S09GRQ==', 'timur', { errorCode: '3121' }, { errorCode: '3121' }],
    ['nowhere when the answer was lost', 'S09GRQ==', 'anna', {}, {}],
  ])('sends a customer whose code is refused after a restart to %s', async (_, base64, customer, refusal, expected) => {
    const codes = start();
    await codes.read('S09GRQ==');
    await codes.complete('7', async (id) => id);
    await vi.waitFor(() => expect(stored).toHaveLength(1));
    getDataFromQRCode.mockImplementation(() => (refusal ? Promise.reject(refusal) : Promise.resolve({})));
    await expect(start(customer).read(base64)).rejects.toEqual(expected);
  });

  it('keeps the words of a refusal that the screen shows, and sends him to his history in place of others', async () => {
    const codes = start();
    await codes.read('S09GRQ==');
    const refuse = (errorCode: string, hidesWords = true) =>
      codes.complete('7', () => Promise.reject({ errorCode }), { hidesWords });
    await expect(refuse('3121'), 'before he has gone on to pay').rejects.toEqual({ errorCode: '3121' });
    await codes.complete('7', async (id) => id);
    await vi.waitFor(() => expect(stored).toHaveLength(1));
    await expect(refuse('3121')).rejects.toEqual(isUsed);
    await expect(refuse('3011')).rejects.toEqual({ errorCode: '3011' });
    await expect(refuse('3121', false)).rejects.toEqual({ errorCode: '3121' });
  });

  it('keeps the code of a till once, however often it is paid', async () => {
    const codes = start();
    getDataFromQRCode.mockResolvedValue({ id: '7', amount: '250' });
    for (const code of ['S09GRQ==', 'S05JR0k=', 'S09GRQ==']) {
      await codes.read(code);
      await codes.complete('7', async (id) => id);
      await vi.waitFor(() => expect(stored).toContain(`anna ${code}`));
    }
    await vi.waitFor(() => expect(stored).toEqual(['anna S05JR0k=', 'anna S09GRQ==']));
  });
});
