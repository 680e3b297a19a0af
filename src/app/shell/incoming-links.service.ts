import { Injectable, inject } from '@angular/core';
import type { DeepLink } from '@app/platform/deep-links';
import { SbpService } from '@app/sbp/sbp.service';
import { environment } from '@env';
import { LinkTargets, type LinkTarget } from './link-targets.service';

interface SbpLinkKind {
  /** Puts what the link carries where its screen will look for it. False: another kind of link. */
  readonly store: (link: DeepLink, sbp: SbpService) => boolean;
  /** Opened as soon as a signed-in customer is free for it; otherwise after the next sign-in. */
  readonly target: LinkTarget;
  /** Opened after a sign-in only. */
  readonly waits?: boolean;
}

const { linkHosts } = environment;

/** A link may be of several kinds. */
const kinds: readonly SbpLinkKind[] = [
  {
    target: 'pull',
    store: ({ path }, { transferPullDocId$ }) => {
      const document = path.includes('/auth/login/me2mepull/accept/') && path.slice(path.lastIndexOf('/') + 1);
      return !!document && put(transferPullDocId$, document);
    },
  },
  {
    target: 'pullBanks',
    store: ({ path, queryString }, { transferPullBankMemberId$ }) =>
      path.includes('confirmation') &&
      !!queryString &&
      put(transferPullBankMemberId$, queryString.split('id=bank')[1] ?? ''),
  },
  {
    target: 'sbpay',
    store: ({ host, path }, { sbpayTokenIntentId$ }) =>
      host === 'sbpay' && !!path && put(sbpayTokenIntentId$, path.slice(1).replace('tokenIntent/', '')),
  },
  {
    target: 'payments',
    store: ({ host, path, url }, { sbpSubUrl$ }) =>
      host === linkHosts.sbpSubscription && !!path && put(sbpSubUrl$, url),
  },
  {
    target: 'payments',
    store: ({ host, path, url }, { sbpQrUrl$ }) => host === linkHosts.sbpQr && !!path && put(sbpQrUrl$, url),
  },
  {
    target: 'agreement',
    store: ({ host, path }, { sbpAgreement$ }) =>
      host === linkHosts.sbp && path.includes('agreement') && put(sbpAgreement$, true),
  },
  {
    target: 'payments',
    waits: true,
    store: ({ host, path, url }, { sbpQrUrl$ }) => host === linkHosts.governmentQr && !!path && put(sbpQrUrl$, url),
  },
];

function put<T>(slot: { next(value: T): void }, value: T): true {
  slot.next(value);
  return true;
}

/** Links by which other apps, web pages and the fast payment system open this app. */
@Injectable({ providedIn: 'root' })
export class IncomingLinks {
  readonly #sbp = inject(SbpService);
  readonly #targets = inject(LinkTargets);

  handleDeeplink(link: DeepLink): void {
    for (const { store, target, waits } of kinds) {
      if (store(link, this.#sbp)) void this.#targets.come(target, waits);
    }
  }
}
