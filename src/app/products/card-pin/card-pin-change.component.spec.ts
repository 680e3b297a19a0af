import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { ConfirmService } from '@app/core/confirm/confirm.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { pinCode } from '@app/core/utils/words';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { CardPinChangeComponent } from './card-pin-change.component';

describe('the PIN of a card', () => {
  const api = { get: vi.fn(), post: vi.fn() };
  const confirmDocument = vi.fn();
  const showToast = vi.fn();
  const complete = vi.fn();

  beforeEach(() => {
    vi.resetAllMocks();
    api.post.mockResolvedValue({ id: '9', docType: 'pin' });
    confirmDocument.mockResolvedValue({ result: 'success' });
    TestBed.configureTestingModule({
      providers: [
        { provide: ApiService, useValue: api },
        { provide: ConfirmService, useValue: { confirmDocument } },
        { provide: NavigationService, useValue: { current: () => 'pin', stay: () => vi.fn() } },
        { provide: LoaderControlService, useValue: { during: (work: unknown) => work, showToast } },
      ],
    }).overrideComponent(CardPinChangeComponent, { set: { template: '', imports: [] } });
  });

  async function open(sizes: Record<string, string>, installedPin = 'false'): Promise<CardPinChangeComponent> {
    const docSettings = Object.entries(sizes).map(([size, value]) => ({
      name: `PIN_VALUE_SIZE/${size}_PIN_SIZE`,
      value,
    }));
    api.get.mockImplementation(async () => ({ docSettings }));
    const fixture = TestBed.createComponent(CardPinChangeComponent);
    fixture.componentRef.setInput('product', { id: '7', productType: 'card', installedPin });
    fixture.componentInstance.complete.subscribe(complete);
    await fixture.whenStable();
    return fixture.componentInstance;
  }
  const type = (screen: CardPinChangeComponent, digits: string): void => {
    for (const digit of digits) screen.addSymbol(Number(digit));
  };
  const sent = (): string[] => api.post.mock.calls.map(([, body]) => atob(body as string));

  it.each([
    [{ MIN: '4', MAX: '6' }, '1234567', '123456'],
    [{ MAX: '6' }, '1', '1'],
    [{ MIN: '4', MAX: 'any' }, '12345', '1234'],
    [{ MIN: '4' }, '1234', ''],
  ])('with the limits %o takes of %s the digits "%s"', async (sizes, typed, taken) => {
    const screen = await open(sizes);
    type(screen, typed);
    expect(screen.pin()).toBe(taken);
    if (!taken) return;
    await screen.confirmPin();
    expect(sent()).toEqual([`7:${taken}`]);
  });

  it('confirms the PIN as corrected, never the one typed before', async () => {
    const screen = await open({ MAX: '4' });
    type(screen, '1111');
    confirmDocument.mockRejectedValueOnce({ errorText: 'Нет связи' });
    await screen.confirmPin();
    expect(showToast).toHaveBeenLastCalledWith('Нет связи', 5000);
    screen.eraseSymbol();
    type(screen, '2');
    await screen.confirmPin();
    expect(sent()).toEqual(['7:1111', '7:1112']);
  });

  it('goes back without a word when the customer closes the prompt', async () => {
    const screen = await open({ MAX: '4' });
    type(screen, '1111');
    confirmDocument.mockRejectedValueOnce('confirmCancel');
    await screen.confirmPin();
    expect(complete).toHaveBeenCalledOnce();
    expect(showToast).not.toHaveBeenCalled();
  });

  it.each([
    [async () => ({ response_message: 'Действует через час' }), 'Действует через час'],
    [async () => null, `${pinCode} успешно изменен!`],
    [() => Promise.reject({}), `${pinCode} успешно изменен!`],
  ])('tells what the bank says of the change, and needs no word of it: %s', async (status, message) => {
    const screen = await open({ MAX: '4' }, 'true');
    type(screen, '1111');
    api.get.mockImplementation(status);
    await screen.confirmPin();
    expect([screen.paymentCompleted(), screen.successfulMessage()]).toEqual(['9', message]);
  });

  it('is not told as changed when the bank has refused it after the code', async () => {
    const screen = await open({ MAX: '4' }, 'true');
    type(screen, '1111');
    api.get.mockRejectedValue({ errorCode: 1, errorText: 'Карта не принимает новый код' });
    await screen.confirmPin();
    expect([screen.paymentCompleted(), screen.pin()]).toEqual([undefined, '1111']);
    expect(showToast).toHaveBeenLastCalledWith('Карта не принимает новый код', 5000);
  });
});
