import type { Route, Routes } from '@angular/router';
import { expect, it } from 'vitest';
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

const words = (text: string): string[] => text.trim().split(/\s+/);
const below = (area: string, paths: string): string[] => [area, ...words(paths).map((path) => `${area}/${path}`)];

const payments = words(`
  gis gis-search gis-document gis-document-info gis-document-payment gis-document-payment-result yourself selffree
  service terminal/:id mobile/:id rur transfer transfer-curr curr currency-exchange transfer-org transfer-gov
  transfer-sbp p2p p2p-result confirm credit invoices invoices/requisites invoices/payment invoices/new-document
  invoices/documents invoices/document invoices/result successful-payment sbp sbp-details sbp-pull sbp-transfer-pull
  sbp-qr-payment sbp-sub-create sbp-sub-edit references references/new references/group references/document
  references/actions sbp-sub-existed`);

const table: Record<string, string[]> = {
  // Other screens open the payment pages without the prefix "payment"; those addresses have no guard.
  '': [
    ...words('login expired pin home deprecated rfcl/notification rfcl/result new group document actions'),
    ...below('registration', 'form credentials'),
    ...payments,
  ],
  network: [
    ...words('operations chat'),
    ...below('favourites', 'edit plan reorder created'),
    ...below(
      'product',
      `info tariff schedule statement operations card-actions card-pin-change additional-card additional close
       legal-docs new-product new-product/account new-product/card-form new-product/card-list new-product/card-details
       new-product/credit-form new-product/credit-list new-product/credit-details new-product/deposit-form
       new-product/deposit-list repayment-credit`,
    ),
    ...below(
      'other',
      `exchange-rates contacts contact news-view news-list guide map correspondence-list correspondence-create
       correspondence-view settings profile password-change references notifications url-change user-devices
       user-device-info spb-delete-bank`,
    ),
  ],
  'network products': [
    'payments',
    ...payments.map((path) => `payment/${path}`),
    ...words('sbp-setup sbp-set-pull-banks sbp-bank sbp-pay-setup sbp-sub-list sbp-agreement').map(
      (path) => `other/${path}`,
    ),
  ],
};

it('every address leads to a page, past the guards it needs', async () => {
  const expected = Object.entries(table).flatMap(([guards, list]) => list.map((address) => [address, guards]));
  const found = await addresses(routes);
  found.delete('');
  expect(Object.fromEntries(found)).toEqual(Object.fromEntries(expected));
});
