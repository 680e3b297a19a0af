import { TestBed } from '@angular/core/testing';
import { describe, expect, it, vi } from 'vitest';
import { PaymentsService } from '../payments.service';
import { ScannedCodes } from './scanned-codes';
import { UnansweredOrders } from './unanswered-orders';

describe('ScannedCodes', () => {
  const scanAnew = { errorCode: '3011', errorText: 'Отсканируйте QR-код ещё раз' };
  const isUsed = { errorCode: '3011', errorText: 'Этот QR-код уже использован. Проверьте историю операций' };

  it.each([
    ['the document of the scan while that is open', [], { id: '8', amount: '250' }, '7', 1],
    ['one new document when that may be paid', ['7'], { id: '8', amount: '250' }, '8', 2],
    ['no document with another sum', ['7'], { id: '8', amount: '900' }, scanAnew, 3],
    ['no document a second time', ['7'], { id: '7', amount: '250' }, isUsed, 3],
    ['nothing of a till that has no bill', ['7'], { status: 'UPDATE', amount: '250' }, scanAnew, 3],
    ['nothing when the bank reads a paid code no more', ['7'], { errorCode: '3121' }, isUsed, 3],
    ['nothing when the bank can’t be reached', ['7'], {}, {}, 3],
  ])('gives a payment %s', async (_, spent: string[], next, expected, scans) => {
    const getDataFromQRCode = vi.fn().mockResolvedValueOnce({ id: '7', amount: '250' });
    getDataFromQRCode.mockImplementation(() => ('amount' in next ? Promise.resolve(next) : Promise.reject(next)));
    TestBed.configureTestingModule({
      providers: [
        { provide: PaymentsService, useValue: { getDataFromQRCode } },
        { provide: UnansweredOrders, useValue: { isSpent: async (id: string) => spent.includes(id) } },
      ],
    });
    const codes = TestBed.inject(ScannedCodes);
    await codes.read('S09GRQ==');
    const document = () => codes.documentOf('7').catch((error: unknown) => error);
    expect([await document(), await document()]).toEqual([expected, expected]);
    expect(getDataFromQRCode.mock.calls).toEqual(Array(scans).fill(['S09GRQ==']));
  });
});
