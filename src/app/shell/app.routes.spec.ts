import type { Route, Routes } from '@angular/router';
import { expect, it } from 'vitest';
import type { PageStates } from '@app/core/navigation/page-states';
import { hasProductsGuard, networkGuard } from './area.guards';
import { routes } from './app.routes';

/** Every address with the guards that stand before it, first come first served as in the router. */
async function addresses(list: Routes, above = '', guards: unknown[] = []): Promise<Map<string, string>> {
  const found = new Map<string, string>();
  for (const route of list) {
    const path = [above, route.path].filter(Boolean).join('/');
    const asked = [...guards, ...(route.canActivate ?? []), ...(route.canActivateChild ?? [])];
    const below = await (route.loadChildren as (() => Promise<Routes>) | undefined)?.();
    const here = below ? await addresses(below, path, asked) : new Map(isPage(route) ? [[path, names(asked)]] : []);
    for (const [address, way] of here) if (!found.has(address)) found.set(address, way);
  }
  return found;
}

const isPage = (route: Route): boolean => !!(route.loadComponent ?? route.component);
const names = (guards: unknown[]): string =>
  [guards.includes(networkGuard) && 'network', guards.includes(hasProductsGuard) && 'products']
    .filter(Boolean)
    .join(' ');

/** Each page with the guards before its full address. */
const pages: Record<keyof PageStates, '' | 'network' | 'network products'> = {
  login: '',
  expired: '',
  pin: '',
  home: '',
  deprecated: '',
  'rfcl/notification': '',
  'rfcl/result': '',
  registration: '',
  'registration/form': '',
  'registration/credentials': '',
  operations: 'network',
  chat: 'network',
  favourites: 'network',
  'favourites/edit': 'network',
  'favourites/plan': 'network',
  'favourites/reorder': 'network',
  'favourites/created': '',
  product: 'network',
  'product/info': 'network',
  'product/tariff': 'network',
  'product/schedule': 'network',
  'product/statement': 'network',
  'product/operations': 'network',
  'product/card-actions': 'network',
  'product/card-pin-change': 'network',
  'product/additional-card': 'network',
  'product/additional': 'network',
  'product/close': 'network',
  'product/legal-docs': 'network',
  'product/new-product': 'network',
  'product/new-product/account': 'network',
  'product/new-product/card-form': 'network',
  'product/new-product/card-list': 'network',
  'product/new-product/card-details': 'network',
  'product/new-product/credit-form': 'network',
  'product/new-product/credit-list': 'network',
  'product/new-product/credit-details': 'network',
  'product/new-product/deposit-form': 'network',
  'product/new-product/deposit-list': 'network',
  'product/repayment-credit': 'network',
  other: 'network',
  'other/exchange-rates': 'network',
  'other/contacts': 'network',
  'other/contact': 'network',
  'other/news-view': 'network',
  'other/news-list': 'network',
  'other/guide': 'network',
  'other/map': 'network',
  'other/correspondence-list': 'network',
  'other/correspondence-create': 'network',
  'other/correspondence-view': 'network',
  'other/settings': 'network',
  'other/profile': 'network',
  'other/password-change': 'network',
  'other/references': 'network',
  'other/notifications': 'network',
  'other/url-change': 'network',
  'other/user-devices': 'network',
  'other/user-device-info': 'network',
  'other/spb-delete-bank': 'network',
  payments: 'network products',
  'payment/gis': 'network products',
  'payment/gis-search': 'network products',
  'payment/gis-document': 'network products',
  'payment/gis-document-info': 'network products',
  'payment/gis-document-payment': 'network products',
  'payment/gis-document-payment-result': '',
  'payment/yourself': 'network products',
  'payment/selffree': 'network products',
  'payment/service': 'network products',
  'payment/terminal/:id': 'network products',
  'payment/mobile/:id': 'network products',
  'payment/rur': 'network products',
  'payment/transfer': 'network products',
  'payment/transfer-curr': 'network products',
  'payment/curr': 'network products',
  'payment/currency-exchange': 'network products',
  'payment/transfer-org': 'network products',
  'payment/transfer-gov': 'network products',
  'payment/transfer-sbp': 'network products',
  'payment/p2p': 'network products',
  'payment/p2p-result': 'network products',
  'payment/confirm': 'network products',
  'payment/credit': 'network products',
  'payment/invoices': 'network products',
  'payment/invoices/requisites': 'network products',
  'payment/invoices/payment': 'network products',
  'payment/invoices/new-document': 'network products',
  'payment/invoices/documents': 'network products',
  'payment/invoices/document': 'network products',
  'payment/invoices/result': 'network products',
  'payment/successful-payment': 'network products',
  'payment/sbp': 'network products',
  'payment/sbp-details': 'network products',
  'payment/sbp-pull': 'network products',
  'payment/sbp-transfer-pull': 'network products',
  'payment/sbp-qr-payment': 'network products',
  'payment/sbp-sub-create': 'network products',
  'payment/sbp-sub-edit': 'network products',
  'payment/references': 'network products',
  'payment/references/new': 'network products',
  'payment/references/group': 'network products',
  'payment/references/document': 'network products',
  'payment/references/actions': 'network products',
  'payment/sbp-sub-existed': 'network products',
  'other/sbp-setup': 'network products',
  'other/sbp-set-pull-banks': 'network products',
  'other/sbp-bank': 'network products',
  'other/sbp-pay-setup': 'network products',
  'other/sbp-sub-list': 'network products',
  'other/sbp-agreement': 'network products',
};

/** Other screens open the payment pages without the prefix "payment"; those addresses have no guard. */
const short = Object.keys(pages).flatMap((address) => address.match(/^payment\/(.*)/)?.[1] ?? []);
/** References open from the root, too. */
const references = ['new', 'group', 'document', 'actions'];

it('every address leads to a page, past the guards it needs', async () => {
  const found = await addresses(routes);
  found.delete('');
  const free = Object.fromEntries([...short, ...references].map((address) => [address, '']));
  expect(Object.fromEntries(found)).toEqual({ ...pages, ...free });
});
