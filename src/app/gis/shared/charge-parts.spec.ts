import { type ComponentFixture, TestBed } from '@angular/core/testing';
import type { Type } from '@angular/core';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { InvoicesService } from '../invoices.service';
import { CardPaymentComponent } from './card-payment.component';
import { GisDocumentInfoComponent } from './gis-document-info.component';
import { gisInvoiceResultFields } from './info-items';
import { PaymentButtonsComponent } from './payment-buttons.component';

const navigation = { forward: vi.fn(), root: vi.fn(), back: vi.fn(), backTo: vi.fn() };
const isEnabledSetting = vi.fn();
const dismiss = vi.fn();
const searchInvoices = vi.fn();

async function show<T>(component: Type<T>, inputs: object): Promise<ComponentFixture<T>> {
  const fixture = TestBed.createComponent(component);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  await fixture.whenStable();
  return fixture;
}
const textsOf = ({ nativeElement }: ComponentFixture<unknown>, selector: string): string[] =>
  [...nativeElement.querySelectorAll(selector)].map((element) => element.textContent.trim().replace(/\s/g, ' '));
const buttons = (fixture: ComponentFixture<unknown>): string[] => textsOf(fixture, 'app-button');
const tap = ({ nativeElement }: ComponentFixture<unknown>, text: string): void =>
  [...nativeElement.querySelectorAll('button')].find((button) => button.textContent.trim() === text).click();

beforeEach(() => {
  vi.resetAllMocks();
  TestBed.configureTestingModule({
    providers: [
      { provide: NavigationService, useValue: navigation },
      { provide: ServerSettingsService, useValue: { isEnabledSetting } },
      { provide: ModalController, useValue: { dismiss } },
      { provide: InvoicesService, useValue: { searchInvoices } },
    ],
  });
});

describe('PaymentButtonsComponent', () => {
  const [account, sbp] = ['Оплатить', 'Оплатить через СБП'];

  it.each([
    ['a customer who chooses', undefined, 'OK', true, [account, sbp]],
    ['a bank without fast payments', 'false', 'OK', false, [account]],
    ['unfit requisites', true, 'SBPError', true, [account]],
    ['a customer who pays by SBP', 'true', 'OK', true, [sbp]],
    ['the same in a bank without it', true, 'OK', false, [account]],
  ])('offers what is possible: %s', async (_, sbpGisAccept, requisiteCheckCode, isOn, offered) => {
    isEnabledSetting.mockResolvedValue(isOn);
    const inputs = { document: { requisiteCheckCode }, clientInfo: sbpGisAccept && { sbpGisAccept } };
    expect(buttons(await show(PaymentButtonsComponent, inputs))).toEqual(offered);
  });

  it('closes in the same step in which it leads on', async () => {
    isEnabledSetting.mockResolvedValue(true);
    navigation.forward.mockReturnValue(new Promise(() => undefined));
    const document = { requisiteCheckCode: 'OK' };
    tap(await show(PaymentButtonsComponent, { document }), sbp);
    const state = { document, clientInfo: undefined, isSbp: true };
    expect(navigation.forward).toHaveBeenCalledWith('payment/gis-document-payment', state);
    expect(dismiss).toHaveBeenCalledWith(true);
  });
});

describe('CardPaymentComponent', () => {
  it('asks for the requisites alone when their icon is tapped', async () => {
    const fixture = await show(CardPaymentComponent, { document: { id: '1' } });
    const [around, wanted] = [vi.fn(), vi.fn()];
    fixture.componentInstance.iconClicked.subscribe(wanted);
    fixture.nativeElement.addEventListener('click', around);
    fixture.nativeElement.querySelector('[aria-label^="Реквизиты"]').click();
    expect([wanted.mock.calls, around.mock.calls]).toEqual([[[{ id: '1' }]], []]);
  });

  it.each([
    [{ amount: '375', amountOriginal: '500', discountSize: '25' }, ['500,00 ₽', '375,00 ₽']],
    [{ amount: '375', amountOriginal: '500' }, ['500,00 ₽']],
    [{ amount: '375', discountSize: '25' }, ['375,00 ₽']],
    [{ amount: '375' }, ['375,00 ₽']],
  ])('tells what %j costs', async (sums, texts) => {
    const fixture = await show(CardPaymentComponent, { document: { ...sums, currCodeIso: 'RUB' } });
    expect(textsOf(fixture, 's, .sum')).toEqual(texts);
  });

  it.each([
    ['TRNS0001', ['МКАД']],
    ['TRNS0002', ['Дороги', 'Штраф']],
    ['', ['Штраф']],
  ])('names a charge of the category "%s"', async (category, texts) => {
    const document = { category, corrName: 'Дороги', offensePlace: 'МКАД', description: 'Штраф' };
    expect(textsOf(await show(CardPaymentComponent, { document }), 'h3, p:not(.top)')).toEqual(texts);
  });
});

describe('GisDocumentInfoComponent', () => {
  it('tells a state by its colour and leaves out what is empty', async () => {
    const document = {
      ...{ status: 'gis_notify', docType: 'doc_invoice_sbp', statusCaption: 'оплачен', comissionAmount: '0' },
      ...{ currCodeIso: 'RUB', amount: 0, offenseDate: '2027-03-05T08:41:30' },
    };
    const fixture = await show(GisDocumentInfoComponent, { document, info: gisInvoiceResultFields() });
    expect(textsOf(fixture, 'dt')).toEqual(['Дата и время проезда', 'Комиссия, ₽', 'Статус']);
    expect(textsOf(fixture, 'dd')).toEqual(['05.03.2027 08:41:30', '0,00', 'Оплачен']);
    expect(textsOf(fixture, '.success')).toEqual(['Оплачен']);
    fixture.componentRef.setInput('document', { ...document, status: 'CANCEL' });
    await fixture.whenStable();
    expect(textsOf(fixture, '.pending')).toEqual(['Оплачен']);
  });

  it.each([
    ['requisites', {}, ['Закрыть']],
    ['the form of a payment', { showDocumentBtn: false }, []],
    ['a result', { isNavigateRoot: true }, ['На главную', 'Еще один платеж']],
    ['a result without a way back to the shop', { isNavigateRoot: true, isQrSbp: true }, ['На главную']],
  ])('offers the buttons that lead on from %s', async (_, inputs, offered) => {
    expect(buttons(await show(GisDocumentInfoComponent, { document: {}, ...inputs }))).toEqual(offered);
  });

  it('searches for charges on every way out of a result: the paid one is not on offer any more', async () => {
    const fixture = await show(GisDocumentInfoComponent, { document: {}, isNavigateRoot: true });
    for (const way of ['На главную', 'Еще один платеж']) {
      tap(fixture, way);
      await fixture.whenStable();
    }
    expect(searchInvoices.mock.calls).toEqual([[true], [true]]);
    expect(navigation.backTo).toHaveBeenCalledWith('payment/gis', 'payments');
  });
});
