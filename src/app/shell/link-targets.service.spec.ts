import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { Interruptions } from '@app/core/navigation/interruptions';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PushNotificationsService } from '@app/core/push/push-notifications.service';
import { SbpService } from '@app/sbp/sbp.service';
import { LinkTargets, type LinkTarget } from './link-targets.service';

const navigation = { forward: vi.fn(), root: vi.fn(), locked: () => false };
let free: PromiseWithResolvers<boolean>;
let sbp: SbpService;
let targets: LinkTargets;

beforeEach(() => {
  vi.resetAllMocks();
  navigation.forward.mockResolvedValue(true);
  free = Promise.withResolvers();
  TestBed.configureTestingModule({
    providers: [
      { provide: Interruptions, useValue: { whenFree: () => free.promise } },
      { provide: NavigationService, useValue: navigation },
    ],
  });
  sbp = TestBed.inject(SbpService);
  targets = TestBed.inject(LinkTargets);
});

const opened = () => [...navigation.forward.mock.calls, ...navigation.root.mock.calls].map(([path]) => path as string);
const settle = () => new Promise((resolve) => setTimeout(resolve));

function receive(target: LinkTarget): void {
  if (target === 'pullBanks') sbp.transferPullBankMemberId$.next('100000000007');
  if (target === 'payments') sbp.sbpQrUrl$.next('https://qr.sbp.example/AS1');
  if (target === 'agreement') sbp.sbpAgreement$.next(true);
  if (target === 'chat') TestBed.inject(PushNotificationsService).chatWaits$.next(true);
  else void targets.come(target);
}

it.each<[LinkTarget[], string]>([
  [['agreement'], 'other/sbp-agreement'],
  [['payments', 'pullBanks'], 'other/sbp-set-pull-banks'],
  [['pullBanks', 'payments'], 'payments'],
  [['payments', 'chat'], 'chat'],
])('of %j it opens the last, once the customer is free', async (received, page) => {
  received.forEach(receive);
  await settle();
  expect(opened()).toEqual([]);
  free.resolve(true);
  await settle();
  expect(opened()).toEqual([page]);
});

it('leaves to the sign-in what came before it, the last one first', async () => {
  receive('payments');
  receive('pullBanks');
  expect(targets.take()).toBe('pullBanks');
  free.resolve(true);
  await settle();
  expect(opened()).toEqual([]);
  sbp.transferPullBankMemberId$.next('');
  expect(targets.take()).toBe('payments');
});

it('leads to the agreement once, also when its page is in view already', async () => {
  free.resolve(true);
  receive('agreement');
  await settle();
  expect(targets.take()).toBeUndefined();
});
