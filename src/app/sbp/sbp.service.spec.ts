import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { CustomerSession } from '@app/core/customer/customer-session';
import { SbpPermission } from '@app/core/settings/server-setting-keys';
import type { Product, SbpLinkPayInfo } from '@app/accounts/products.types';
import { findSubscription, subscriptionsOf } from './sbp-subscriptions';
import { SbpService } from './sbp.service';

const api = { get: vi.fn(), post: vi.fn(), put: vi.fn(), publicGet: vi.fn() };
let sbp: SbpService;

beforeEach(() => {
  vi.resetAllMocks();
  TestBed.configureTestingModule({ providers: [{ provide: ApiService, useValue: api }] });
  sbp = TestBed.inject(SbpService);
});

describe('follows a document', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  const lost = 'lost';
  const ends = ['end', 'decline'];

  it.each<
    [
      name: string,
      maxSec: number | undefined,
      statuses: string[] | undefined,
      told: string[],
      end: string,
      reads: number,
    ]
  >([
    ['while it is on its way', undefined, undefined, ['for_send', 'SEND_SBP', 'end'], 'end', 3],
    ['five times without a limit', undefined, undefined, ['for_send'], 'for_send', 5],
    ['five times for a limit that is no number', NaN, undefined, ['for_send'], 'for_send', 5],
    ['eight times in 15 seconds', 15, ends, ['send'], 'send', 8],
    ['ten times in 20 seconds', 20, ends, ['new'], 'new', 10],
    ['to an end its caller names', 20, ends, ['new', 'send', 'Decline'], 'Decline', 3],
    ['through lost answers', 10, ends, [lost, lost, 'end'], 'end', 3],
    ['to what it has read last', 6, ends, ['new', 'send', lost], 'send', 3],
    ['to nothing when all answers are lost', 6, ends, [lost], lost, 3],
  ])('%s', async (_, maxSec, statuses, told, end, reads) => {
    api.get.mockImplementation(() => {
      const status = told[Math.min(api.get.mock.calls.length, told.length) - 1];
      return status === lost ? Promise.reject(lost) : Promise.resolve({ doc: { status } });
    });
    const outcome = sbp.getDocWithStatus('tarnisfl', 'doc', '7', maxSec, statuses).then(
      ({ status }) => status,
      (error: unknown) => error,
    );
    await vi.advanceTimersByTimeAsync(1999);
    expect(api.get).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(60_000);
    expect(await outcome).toBe(end);
    expect(api.get).toHaveBeenCalledTimes(reads);
  });
});

it.each([
  ['getClienByPhone', { check: true, recipientId: '79161234567', accId: '1' }],
  ['identify', {}],
] as const)('%s tells its code as a text, however the bank writes it', async (search, body) => {
  for (const err of [0, '0']) {
    api.post.mockResolvedValue({ err });
    expect(await sbp[search](body as never)).toEqual({ err: '0' });
  }
});

describe('a request for money that a link brought', () => {
  beforeEach(() => sbp.transferPullDocId$.next('7&doc_type=x'));

  it.each([
    [{ status: 'wait_confirm' }, true, undefined],
    [{ status: 'new' }, true, undefined],
    [{ status: 'WAIT_CONFIRM' }, true, undefined],
    [{ status: 'end', declineInfo: 'Срок истёк' }, false, 'Срок истёк'],
    [{ status: 'cancel', declineInfo: '' }, false, 'Вы уже подтвердили или отменили этот запрос средств'],
  ])('is opened or explained: %j', async (doc, isRedirect, noRedirectMessage) => {
    api.get.mockResolvedValue({ doc });
    expect(await sbp.geTransferPullRedirectData()).toEqual({ doc, isRedirect, noRedirectMessage });
    expect(api.get.mock.lastCall).toEqual([
      'rest/personal/document/byid?doc_module=tarnisfl&doc_type=doc_sbp_transfer_pull&doc_ids=7%26doc_type%3Dx',
    ]);
    expect(sbp.transferPullDocId$.value).toBe('');
  });

  it('is not tried again after a failure, but a newer one is', async () => {
    const answer = Promise.withResolvers();
    api.get.mockReturnValue(answer.promise);
    const first = sbp.geTransferPullRedirectData();
    sbp.transferPullDocId$.next('8');
    answer.resolve({});
    await expect(first).rejects.toEqual({ errorText: 'Документ не найден' });
    expect(sbp.transferPullDocId$.value).toBe('8');
    await expect(sbp.geTransferPullRedirectData()).rejects.toBeDefined();
    expect(sbp.transferPullDocId$.value).toBe('');
  });
});

it('keeps no link of a customer for the next one, but those that came before anybody signed in', () => {
  const slots = [
    sbp.transferPullDocId$,
    sbp.transferPullBankMemberId$,
    sbp.sbpayTokenIntentId$,
    sbp.sbpQrUrl$,
    sbp.sbpSubUrl$,
  ];
  const waiting = () => [...slots, sbp.sbpAgreement$].filter(({ value }) => value).length;
  const session = TestBed.inject(CustomerSession);
  for (const slot of slots) slot.next('link');
  sbp.sbpAgreement$.next(true);
  session.end();
  expect(waiting()).toBe(6);
  sbp.claimLinks();
  session.end();
  expect(waiting()).toBe(0);
  sbp.sbpQrUrl$.next('later');
  session.end();
  expect(waiting()).toBe(1);
});

it('marks the commission of a payment by QR code as failed when the bank doesn’t know it', async () => {
  const body = { id: '1', accId: 2, amount: 10 };
  api.post.mockResolvedValueOnce({ success: '1', amount: '3.50' }).mockResolvedValueOnce({ success: 'true' });
  expect(await sbp.getSbpQrCommission(body)).toEqual({ success: true, amount: '3.50' });
  expect(await sbp.getSbpQrCommission(body)).toEqual({ success: true, amount: '0.00' });
  api.post.mockResolvedValueOnce(null).mockResolvedValueOnce({ success: 'false' });
  expect(await sbp.getSbpQrCommission(body)).toEqual({ success: false, amount: '0.00' });
  expect(await sbp.getSbpQrCommission(body)).toMatchObject({ failed: true });
  const error = { errorText: 'Нет связи' };
  api.post.mockRejectedValue(error);
  expect(await sbp.getSbpQrCommission(body)).toEqual({ success: true, amount: '0.00', failed: true, error });
});

it('takes a refusal in an ordinary answer for a failure', async () => {
  api.post.mockResolvedValue({ id: '1', errorText: 'Счёт уже привязан' });
  await expect(sbp.createSbpSub({})).rejects.toEqual({ errorText: 'Счёт уже привязан' });
});

it.each([
  [{}, 'Сумма операции должна быть больше 0 руб.'],
  [{ min: '', max: 100 }, 'Сумма операции должна быть больше 0 руб. и меньше 100,00 руб.'],
  [{ min: '10', max: '600000' }, 'Сумма операции должна быть больше 10,00 руб. и меньше 600 000,00 руб.'],
  [{ min: '10', max: '600000', holds: 500 }, 'Сумма операции должна быть больше 10,00 руб. и не больше 500,00 руб.'],
])('names the limits %j', (limits, tip) => expect(sbp.getAmountTip(limits)).toBe(tip));

it.each([
  [['SetPullBanks'], true],
  [['TansferByQrcode', 'LinkPay'], true],
  [['TansferByQrcode', 'DeletBankNameSbp'], false],
] as const)('offers settings for %j: %s', async (on, isSbpBlock) => {
  api.get.mockResolvedValue(Object.fromEntries(on.map((name) => [SbpPermission[name], 'true'])));
  expect(await sbp.getSbpPermissionsSettings()).toMatchObject({
    isSbpBlock,
    settings: { [SbpPermission[on[0]]]: true },
  });
});

describe('finds the binding of a shop', () => {
  const bindings: SbpLinkPayInfo[] = [
    { subscriptionToken: 'nameless' },
    { subscriptionToken: 'cinema', sbpLegalEntity: 'L1' },
    { subscriptionToken: 'books', sbpLegalEntity: 'L2' },
    { subscriptionToken: 'morning', sbpLegalEntity: 'L3', sbpSubscriptionId: 'S1' },
    { subscriptionToken: 'evening', sbpLegalEntity: 'L3', sbpSubscriptionId: 'S2' },
  ];

  it.each([
    ['by its subscription id', 'S2', 'L3', 'evening'],
    ['by its subscription id alone', 'S2', undefined, 'evening'],
    ['by its legal entity when it has no id', undefined, 'L2', 'books'],
    ['not by the id of another legal entity', 'S1', 'L9', undefined],
    ['not among several of its legal entity', undefined, 'L3', undefined],
    ['not when nothing names it', undefined, undefined, undefined],
  ])('%s', (_, sbpSubscriptionId, sbpLegalEntity, token) => {
    expect(findSubscription(bindings, { sbpSubscriptionId, sbpLegalEntity })?.subscriptionToken).toBe(token);
  });
});

describe('lists every binding once', () => {
  const product = (id: string, tokens: string, closeDate?: string): Product => {
    const infos = Array.from(tokens, (subscriptionToken): SbpLinkPayInfo => ({ subscriptionToken }));
    return { id, productType: 'card', closeDate, sbpLinkPayInfo: infos.length === 1 ? infos[0] : infos };
  };
  const first = product('c1', 'xy', '2027-01-31');

  it.each([
    ['with the first account', [product('a1', 'x'), product('a2', 'xy')], [], 'x:a1 y:a2'],
    ['with an account before a card', [product('a1', 'x')], [first], 'x:a1 y:c1'],
    ['with the card that is valid longest', [], [first, product('c2', 'x', '2028-01-31')], 'y:c1 x:c2'],
    ['with the first of equal cards', [], [first, product('c2', 'x', '2027-01-31')], 'x:c1 y:c1'],
    ['with the first when a date is unknown', [], [first, product('c2', 'x')], 'x:c1 y:c1'],
  ])('%s', (_, accounts, cards, expected) => {
    const list = subscriptionsOf(accounts, cards).map(
      ({ subscriptionToken, accId }) => `${subscriptionToken}:${accId}`,
    );
    expect(list.join(' ')).toBe(expected);
  });
});
