import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { environment } from '@env';
import { P2pService } from '@app/documents/p2p.service';
import type { P2pCard } from '@app/documents/p2p.types';
import { StoreFailure, UnansweredOrders } from '@app/documents/shared/unanswered-orders';
import { P2pComponent } from './p2p.component';
import { readReturn } from './provider-return';

const cards: P2pCard[] = [
  { id: '1', pay: 'true', bin: '220012', caption: '2200********4471', description: 'Зарплатная' },
  { id: '2', pay: 'true', bin: '220012', caption: '2200********7719', description: 'Детская' },
  { token: 'kept', pay: 'false', bin: '410000', caption: '4100********0001' },
];
const typed = (description: string): P2pCard => ({ bin: '0', pay: '0', caption: '', description });

const navigation = { forward: vi.fn(), current: () => 'payment/p2p', stay: () => () => undefined, locked: () => false };
const alerts = { showFailure: vi.fn(), closed: vi.fn(), ask: vi.fn(), showAlert: vi.fn() };
const unanswered = {
  list: async () => [],
  has: async () => false,
  enter: vi.fn(),
  withdraw: vi.fn(),
  strikeOut: async () => undefined,
};
const p2p = {
  removed$: new Subject<P2pCard>(),
  getTokenList: vi.fn(),
  getInitData: vi.fn(),
  getStyleData: vi.fn(),
  getCommission: vi.fn(),
  registerCard: vi.fn(),
  sendPayment: vi.fn(),
  registerPayment: vi.fn(),
};

let fixture: ComponentFixture<P2pComponent>;
let screen: P2pComponent;

beforeEach(() => {
  vi.useFakeTimers();
  vi.resetAllMocks();
  let tokens = 0;
  p2p.getTokenList.mockResolvedValue(cards);
  p2p.getInitData.mockResolvedValue([]);
  p2p.getStyleData.mockResolvedValue(undefined);
  p2p.getCommission.mockResolvedValue({ success: 'true', amount: '3' });
  p2p.registerCard.mockImplementation(async () => ({ bin: '220070', token: `token ${++tokens}` }));
  p2p.sendPayment.mockResolvedValue({ id: '77' });
  p2p.registerPayment.mockResolvedValue({ id: '77', url: 'https://provider.example/pay', content: 'a=1' });
  TestBed.configureTestingModule({
    providers: [
      { provide: P2pService, useValue: p2p },
      { provide: NavigationService, useValue: navigation },
      { provide: AlertsService, useValue: alerts },
      { provide: LoaderControlService, useValue: { during: (work: unknown) => work } },
      { provide: UnansweredOrders, useValue: unanswered },
    ],
  }).overrideComponent(P2pComponent, { set: { template: '', imports: [] } });
});
afterEach(() => void vi.useRealTimers());

async function settle(ms = 0): Promise<void> {
  await vi.advanceTimersByTimeAsync(ms);
  fixture.detectChanges();
  await vi.advanceTimersByTimeAsync(0);
}

async function open(inputs: Record<string, unknown> = {}): Promise<void> {
  fixture = TestBed.createComponent(P2pComponent);
  screen = fixture.componentInstance;
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  await settle();
}

const enter = (amount: string, cvc = '417'): void => {
  screen.amountsForms.setValue({ amount });
  screen.client.form.patchValue({ cvc });
};
const chosen = () => [screen.client.card()?.id, screen.corr.card()?.id];

it.each([
  [undefined, cards, ['1', '2']],
  [undefined, cards.slice(0, 1), ['1', undefined]],
  ['1', cards, [undefined, '1']],
  ['2', cards, ['1', '2']],
])('chooses the first cards, to replenish %s', async (corrCardId, list, ids) => {
  p2p.getTokenList.mockResolvedValue(list);
  await open({ corrCardId });
  expect(chosen()).toEqual(ids);
});

it('pays with a typed card that is registered anew, once the fee is known', async () => {
  await open();
  screen.client.form.controls.card.setValue(typed('2200700123456789'));
  enter('100.5');
  await settle(600);
  expect(p2p.getCommission).not.toHaveBeenCalled(); // Nothing can be taken from a card without its term.

  screen.client.form.patchValue({ term: '12/29', cvc: '4&7' });
  await settle();
  await screen.onSubmit(); // The first tap only asks for the fee, which the customer hasn't seen yet.
  expect(p2p.sendPayment).not.toHaveBeenCalled();
  expect(p2p.getCommission).toHaveBeenCalledWith({ token: 'token 1', corrAccId: '2', amount: '100.5' });

  navigation.forward.mockResolvedValueOnce(false);
  await screen.onSubmit();
  expect(p2p.sendPayment).toHaveBeenCalledWith({
    token: 'token 2',
    corrAccId: '2',
    amount: '100.5',
    agreeRules: true,
  });
  const order = { payee: 'На карту *7719', sum: '103.50', currency: '810' };
  const state = { p2pUrl: 'https://provider.example/pay?a=1&cvc=4%267', id: '77', order };
  expect(navigation.forward).toHaveBeenCalledWith('payment/p2p-result', state);
  expect(screen.client.cvc(), "without the provider's page nothing has begun").toBe('4&7');
  expect(unanswered.withdraw).toHaveBeenCalledExactlyOnceWith('77');

  navigation.forward.mockResolvedValueOnce(true);
  await screen.onSubmit();
  expect([screen.client.cvc(), unanswered.withdraw.mock.calls.length]).toEqual(['', 1]);
});

it("a changed transfer opens its own page at the provider, after the phone couldn't write the first one down", async () => {
  await open();
  enter('100');
  await settle();
  await settle(600);
  unanswered.enter.mockRejectedValueOnce(new StoreFailure(''));
  await screen.onSubmit();
  expect(navigation.forward).not.toHaveBeenCalled();

  p2p.sendPayment.mockResolvedValue({ id: '78' });
  p2p.registerPayment.mockResolvedValue({ id: '78', url: 'https://provider.example/pay', content: 'a=2' });
  enter('200', '905');
  await settle();
  await settle(600);
  navigation.forward.mockResolvedValueOnce(true);
  await screen.onSubmit();
  const state = { id: '78', p2pUrl: 'https://provider.example/pay?a=2&cvc=905' };
  expect(navigation.forward).toHaveBeenCalledExactlyOnceWith('payment/p2p-result', expect.objectContaining(state));
});

it('creates nothing without a token, and tells it', async () => {
  await open();
  screen.corr.form.controls.card.setValue(typed('2200 7001 2345 6789'));
  enter('100');
  await settle(600);
  const answer = { bin: '220070' };
  p2p.registerCard.mockResolvedValue(answer);
  await screen.onSubmit();
  expect(p2p.sendPayment).not.toHaveBeenCalled();
  expect(alerts.showFailure).toHaveBeenCalledWith(answer, 'Ок');
});

it("never sends the card's CVC to an insecure address, and shows a failure", async () => {
  p2p.registerPayment.mockResolvedValue({ id: '77', url: 'javascript:void(0)//' });
  await open();
  enter('100');
  await settle();
  await settle(600);
  await screen.onSubmit();
  expect(p2p.registerPayment).toHaveBeenCalledOnce();
  expect(navigation.forward).not.toHaveBeenCalled();
  expect(alerts.showFailure).toHaveBeenCalledOnce();
});

it('drops fee and CVC when the cards are swapped; a typed card keeps its expiry date', async () => {
  await open();
  screen.client.form.controls.card.setValue(typed('2200700123456789'));
  screen.client.form.patchValue({ term: '12/29' });
  enter('100');
  await settle(600);
  screen.swapCards();
  await settle(600);
  expect([screen.client.card()?.id, screen.client.cvc(), screen.corr.term]).toEqual(['2', '', '12/29']);
  expect(p2p.getCommission).toHaveBeenLastCalledWith({ accId: '2', corrToken: 'token 2', amount: '100' });
});

it('offers neither the card of the other side nor one that the provider has forgotten', async () => {
  await open();
  const offered = () => screen.corr.cardField.options()?.map((card) => (card as P2pCard).caption);
  expect(offered()).toEqual([cards[1].caption, cards[2].caption]);
  screen.corr.select(cards[2]);
  p2p.removed$.next(cards[2]);
  await settle();
  expect(screen.corr.card()).toBeUndefined();
  screen.client.select(cards[1]);
  await settle();
  expect(offered()).toEqual([cards[0].caption]);
});

it.each([
  ['?id=5&reference=77&operation=a+b', { id: '5', reference: '77', operation: 'a b' }],
  ['', { id: '', reference: '', operation: '' }],
  ['/more', undefined],
])('knows the address to which the provider sends back: %s', (rest, told) => {
  expect(readReturn(environment.cardToCardReturnUrl + rest)).toEqual(told);
});

it('does not mistake a page that merely contains the return address for the end', () => {
  const back = encodeURIComponent(environment.cardToCardReturnUrl);
  expect(readReturn(`https://provider.example/pay?back=${back}&u=${environment.cardToCardReturnUrl}`)).toBeUndefined();
  expect(readReturn('about:blank')).toBeUndefined();
});
