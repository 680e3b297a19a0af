import { TestBed } from '@angular/core/testing';
import { FormControl } from '@angular/forms';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { SbpUtilsService } from './sbp-utils.service';

describe('SbpUtilsService', () => {
  const showAlert = vi.fn();
  const navigation = { root: vi.fn(), backTo: vi.fn() };
  let service: SbpUtilsService;

  beforeEach(() => {
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        { provide: AlertsService, useValue: { showAlert } },
        { provide: NavigationService, useValue: navigation },
      ],
    });
    service = TestBed.inject(SbpUtilsService);
  });

  it.each([
    ['the balance when it is less', '1500.50', 10, 600000, '10,00 до 1 500,50', '1500.51'],
    ['the limit when there is more', '700000.00', 10, 600000, '10,00 до 600 000,00', '600000.01'],
    ['the limit when the balance is empty', '0.00', 1, 600000, '1,00 до 600 000,00', '600000.01'],
  ])('lets the customer pay up to %s', (_, balance, min, max, limits, tooMuch) => {
    const { amountValidators, tip } = service.generateAmountValidatorsAndTip(balance, min, max)!;
    expect(tip).toBe(`Сумма операции должна быть от ${limits} рублей.`);
    expect(new FormControl(tooMuch, amountValidators).hasError('max')).toBe(true);
    expect(new FormControl(String(min), amountValidators).valid).toBe(true);
    expect(service.generateAmountValidatorsAndTip(balance, 0, max)).toBeUndefined();
  });

  it('reads a limit of "1", which looks like a switch', () => {
    const settings = { 'AMOUNT_NUMBER/PAY_MAX_VALUE': true };
    const { maxAmount } = service.generateSbpSubFormGroup(settings).controls;
    maxAmount.setValue('1.01');
    expect([maxAmount.valid, service.generateSbpSubAmountTip(settings)]).toEqual([
      false,
      'Сумма операции должна быть больше 0 ₽ и меньше 1,00 ₽.',
    ]);
  });

  const both = { 'SHOW/SUBSCRIPTION_NAME': true, 'SHOW/MAX_AMOUNT': true };
  it.each([
    ['before a payment', both, true, true, ['subscriptionName', 'maxAmount']],
    ['after a payment', both, true, false, 8],
    ['on its own', both, false, true, 9],
    ['of a shop that names it', { SBP_SUBSCRIPTION_NAME: true }, true, true, ['subscriptionName']],
  ])('asks for a binding %s', (_, settings, short, hideMerchant, shown) => {
    const fields = service.generateSbpSubFormFields(settings, '', short, hideMerchant);
    const names = fields.filter(({ isHidden }) => !isHidden()).map(({ controlName }) => controlName);
    expect(typeof shown === 'number' ? names.length : names).toEqual(shown);
  });

  it.each([
    ['a code that only binds', { sbpQrcTypeCode: '03', accId: '7' }, { id: '', isPayedByQrc: false, accId: 7 }],
    [
      'a purchase',
      { sbpQrcTypeCode: '02', accId: '7', agreeRules: '1', id: '5' },
      { isPayedByQrc: true, agreeRules: true, accId: 7, merchantCity: 'Заречье' },
    ],
  ])('orders a binding for %s', (_, document, expected) => {
    const { sbpQrcTypeCode } = document;
    const request = service.prepareSubData(document, { sbpQrcTypeCode, merchantCity: 'Заречье' }, {}, '0');
    expect(request).toEqual({ agreeRules: false, sbpQrcTypeCode, ...expected });
  });

  it('tells what became of a binding, and leads on', () => {
    service.spbSubActionAlert('Кофе', true, 'изменена', 'ООО «Кофе»');
    const changed = showAlert.mock.lastCall![0];
    expect(changed.message).toBe('Кофе (ООО «Кофе») <br><br> Привязка счета изменена');
    changed.buttons[0].handler();
    expect(navigation.backTo).toHaveBeenCalledWith('other/sbp-sub-list', 'other');

    const reload = vi.fn();
    service.spbSubActionAlert('Кофе', false, 'удалена', undefined, reload);
    const kept = showAlert.mock.lastCall![0];
    expect(kept.message).toContain('Возникла ошибка');
    expect(kept.buttons).toHaveLength(1);
    kept.buttons[0].handler();
    expect(reload).toHaveBeenCalled();
  });
});
