import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { DocumentService } from '@app/documents/document.service';
import { ProductsService } from '@app/accounts/products.service';
import { RepaymentCreditService, repaymentTypeOptions } from './repayment-credit.service';

it.each([
  ['0', []],
  ['1', [1, 3]],
  ['2', [2, 3]],
  ['3', [1, 2, 3]],
  ['7', [1, 2, 3]],
  [undefined, [1, 2, 3]],
])('a credit with the conditions %j can be repaid in the ways %j', (conditions, values) => {
  expect(repaymentTypeOptions(conditions).map(({ value }) => value)).toEqual(values);
});

it('opens a saved application with its own values over those of the credit, and nothing without the credit', async () => {
  const [getDoc, getProduct, forward] = [vi.fn(), vi.fn(), vi.fn()];
  TestBed.configureTestingModule({
    providers: [
      { provide: DocumentService, useValue: { getDoc } },
      { provide: ProductsService, useValue: { getProduct } },
      { provide: NavigationService, useValue: { forward } },
    ],
  });
  const service = TestBed.inject(RepaymentCreditService);
  const saved = { id: '7', accId: '1', corrAccId: '1040', repaymentType: '3' };
  getDoc.mockResolvedValue(saved);
  await expect(service.navigate({ id: '7' })).rejects.toEqual({ errorText: 'Кредит не найден' });
  expect(forward).not.toHaveBeenCalled();

  getProduct.mockResolvedValue({ creditInformation: { repaymentTypeConditions: '3', amount: '900000' } });
  await service.navigate({ id: '7' });
  expect(getDoc).toHaveBeenLastCalledWith('tarnisfl', 'request_repayment_credit', '7');
  expect(getProduct).toHaveBeenLastCalledWith('1040');
  const credit = { ...saved, prefill: true, creditInformation: { repaymentTypeConditions: '3' } };
  expect(forward.mock.calls).toEqual([['product/repayment-credit', { credit }]]);
});
