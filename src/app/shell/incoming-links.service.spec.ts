import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { readLink } from '@app/platform/deep-links';
import { SbpService } from '@app/sbp/sbp.service';
import { IncomingLinks } from './incoming-links.service';
import { LinkTargets } from './link-targets.service';

const come = vi.fn();
let sbp: SbpService;
let links: IncomingLinks;

beforeEach(() => {
  vi.clearAllMocks();
  TestBed.configureTestingModule({ providers: [{ provide: LinkTargets, useValue: { come } }] });
  sbp = TestBed.inject(SbpService);
  links = TestBed.inject(IncomingLinks);
});

it.each([
  ['https://bank.example/auth/login/me2mepull/accept/4711', 'transferPullDocId$', '4711', ['pull']],
  ['https://bank.example/auth/login/me2mepull/accept/', 'transferPullDocId$', '', []],
  [
    'https://pull.example/confirmation?a=1&id=bank100000000007',
    'transferPullBankMemberId$',
    '100000000007',
    ['pullBanks'],
  ],
  ['https://pull.example/confirmation?a=1', 'transferPullBankMemberId$', '', ['pullBanks']],
  ['https://pull.example/confirmation', 'transferPullBankMemberId$', '', []],
  ['bank190000000458://sbpay/tokenIntent/abc', 'sbpayTokenIntentId$', 'abc', ['sbpay']],
  ['bank190000000458://sbpay/abc', 'sbpayTokenIntentId$', 'abc', ['sbpay']],
  ['https://sub.sbp.example/S1?x=1', 'sbpSubUrl$', 'https://sub.sbp.example/S1?x=1', ['payments']],
  ['bank190000000458://qr.sbp.example/AS1?b=2', 'sbpQrUrl$', 'bank190000000458://qr.sbp.example/AS1?b=2', ['payments']],
  ['https://sbp.example/x/agreement', 'sbpAgreement$', true, ['agreement']],
  ['https://qr.gov.example/G1', 'sbpQrUrl$', 'https://qr.gov.example/G1', ['payments after a sign-in']],
  ['https://elsewhere.example/AS1', 'sbpQrUrl$', '', []],
] as const)('keeps what %s carries and asks for its screen', (url, slot, value, targets) => {
  links.handleDeeplink(readLink(url));
  expect(sbp[slot].value).toBe(value);
  const asked = come.mock.calls.map(([target, waits]) => `${target}${waits ? ' after a sign-in' : ''}`);
  expect(asked).toEqual(targets);
});
