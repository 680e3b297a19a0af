import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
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

  function start(spent: readonly string[] = []): ScannedCodes {
    TestBed.configureTestingModule({
      providers: [
        { provide: PaymentsService, useValue: { getDataFromQRCode } },
        { provide: UnansweredOrders, useValue: { isSpent: async (id: string) => spent.includes(id) } },
      ],
    });
    return TestBed.inject(ScannedCodes);
  }

  beforeEach(() => {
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
    const codes = start(spent);
    await codes.read('S09GRQ==');
    const document = () => codes.complete('7', async (id) => id).catch((error: unknown) => error);
    expect([await document(), await document()]).toEqual([expected, expected]);
    expect(getDataFromQRCode.mock.calls).toEqual(Array(scans).fill(['S09GRQ==']));
  });

  it.each([
    ['to his history when the code is refused', { errorCode: 3121, errorText: 'Истек срок действия QR' }, isUsed],
    ['to his history when no reason is told', { errorCode: '5' }, isUsed],
    ['nowhere when the account is refused', { errorCode: '5', errorText: 'Недостаточно средств' }],
    ['nowhere when the bank has its own words for the code', { errorCode: '3011', errorText: 'Уже оплачен' }],
    ['nowhere when the answer was lost', {}],
  ])('sends who pays %s', async (_, failure: object, expected: object = failure) => {
    await expect(start().complete('7', () => Promise.reject(failure))).rejects.toEqual(expected);
  });
});
