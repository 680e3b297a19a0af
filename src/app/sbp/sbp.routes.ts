import { pages, soon } from '@app/core/navigation/pages';

/** Screens of the payment area. */
export const sbpPaymentRoutes = pages([
  { path: 'transfer-sbp', loadComponent: () => import('./pull/transfer-sbp.page').then((m) => m.TransferSbpPage) },
  { path: 'sbp', loadComponent: () => import('./by-phone/sbp.page').then((m) => m.SbpPage) },
  { path: 'sbp-details', loadComponent: () => import('./details/sbp-details.page').then((m) => m.SbpDetailsPage) },
  { path: 'sbp-pull', loadComponent: () => import('./pull/sbp-pull.page').then((m) => m.SbpPullPage) },
  {
    path: 'sbp-transfer-pull',
    loadComponent: () => import('./pull/sbp-transfer-pull.page').then((m) => m.SbpTransferPullPage),
  },
  soon('sbp-qr-payment', 'Оплата по QR-коду'),
  soon('sbp-sub-create', 'Привязка счёта'),
  soon('sbp-sub-edit', 'Привязка счёта'),
  soon('sbp-sub-existed', 'Привязка счёта'),
]);

/** Settings of fast payments in the other tab; each needs a product and the network. */
export const sbpSettingsRoutes = pages([
  soon('sbp-setup', 'Настройка СБП'),
  {
    path: 'sbp-set-pull-banks',
    loadComponent: () => import('./pull/sbp-set-pull-banks.page').then((m) => m.SbpSetPullBanksPage),
  },
  soon('sbp-bank', 'Банк по умолчанию'),
  soon('sbp-pay-setup', 'СБПэй'),
  soon('sbp-sub-list', 'Привязки счетов'),
  soon('sbp-agreement', 'Согласие'),
]);

/** Reachable without a product. */
export const sbpDeleteBankRoutes = pages([soon('spb-delete-bank', 'Банк по умолчанию')]);
