import { pages } from '@app/core/navigation/pages';

export const paymentRoutes = pages([
  { path: 'yourself', loadComponent: () => import('./menus/yourself.page').then((m) => m.YourselfPage) },
  { path: 'selffree', loadComponent: () => import('./selffree/selffree.page').then((m) => m.SelffreePage) },
  {
    path: 'service',
    loadComponent: () => import('./providers/service-payment.page').then((m) => m.ServicePaymentPage),
  },
  {
    path: 'terminal/:id',
    loadComponent: () => import('./providers/terminal.page').then((m) => m.PaymentsTerminalPage),
  },
  { path: 'mobile/:id', loadComponent: () => import('./mobile/mobile.page').then((m) => m.MobilePage) },
  { path: 'rur', loadComponent: () => import('./rur/rur.page').then((m) => m.RurPage) },
  {
    path: 'transfer',
    loadComponent: () => import('./menus/transfer-to-people.page').then((m) => m.TransferToPeoplePage),
  },
  { path: 'transfer-curr', loadComponent: () => import('./menus/transfer-curr.page').then((m) => m.TransferCurrPage) },
  { path: 'curr', loadComponent: () => import('./curr/curr.page').then((m) => m.CurrPage) },
  {
    path: 'currency-exchange',
    loadComponent: () => import('./exchange/currency-exchange.page').then((m) => m.CurrencyExchangePage),
  },
  {
    path: 'transfer-org',
    loadComponent: () => import('./menus/transfer-to-organization.page').then((m) => m.TransferToOrganizationPage),
  },
  { path: 'p2p', loadComponent: () => import('./p2p/p2p.page').then((m) => m.P2pPage) },
  { path: 'p2p-result', loadComponent: () => import('./p2p/p2p-result.page').then((m) => m.P2pResultPage) },
  { path: 'credit', loadComponent: () => import('./credit/credit-payment.page').then((m) => m.CreditPaymentPage) },
]);
