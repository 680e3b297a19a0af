import { pages } from '@app/core/navigation/pages';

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
  {
    path: 'sbp-qr-payment',
    loadComponent: () => import('./qr-payment/sbp-qr-payment.page').then((m) => m.SbpQrPaymentPage),
  },
  {
    path: 'sbp-sub-create',
    loadComponent: () => import('./bindings/sbp-sub-create.page').then((m) => m.SbpSubCreatePage),
  },
  { path: 'sbp-sub-edit', loadComponent: () => import('./bindings/sbp-sub-edit.page').then((m) => m.SbpSubEditPage) },
  {
    path: 'sbp-sub-existed',
    loadComponent: () => import('./bindings/sbp-sub-existed.component').then((m) => m.SbpSubExistedComponent),
  },
]);

/** The settings of fast payments in the tab "Ещё"; each needs a product and the network. */
export const sbpSettingsRoutes = pages([
  { path: 'sbp-setup', loadComponent: () => import('./settings/sbp-setup.page').then((m) => m.SbpSetupPage) },
  {
    path: 'sbp-set-pull-banks',
    loadComponent: () => import('./pull/sbp-set-pull-banks.page').then((m) => m.SbpSetPullBanksPage),
  },
  { path: 'sbp-bank', loadComponent: () => import('./settings/sbp-bank.page').then((m) => m.SbpBankPage) },
  {
    path: 'sbp-pay-setup',
    loadComponent: () => import('./settings/sbp-pay-acc-setup.page').then((m) => m.SbpPayAccSetupPage),
  },
  { path: 'sbp-sub-list', loadComponent: () => import('./bindings/sbp-sub-list.page').then((m) => m.SbpSubListPage) },
  {
    path: 'sbp-agreement',
    loadComponent: () => import('./settings/sbp-agreement.page').then((m) => m.SbpAgreementPage),
  },
]);

/** Reachable without a product. */
export const sbpDeleteBankRoutes = pages([
  {
    path: 'spb-delete-bank',
    loadComponent: () => import('./settings/delete-bank-sbp.page').then((m) => m.DeleteBankSbpPage),
  },
]);
