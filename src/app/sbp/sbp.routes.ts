import { pages, soon } from '@app/core/navigation/pages';

/** Screens of the payment area. */
export const sbpPaymentRoutes = pages([
  soon('transfer-sbp', 'Система быстрых платежей'),
  soon('sbp', 'Перевод по номеру телефона'),
  soon('sbp-details', 'Детали операции'),
  soon('sbp-pull', 'Запрос перевода'),
  soon('sbp-transfer-pull', 'Подтверждение перевода'),
  soon('sbp-qr-payment', 'Оплата по QR-коду'),
  soon('sbp-sub-create', 'Привязка счёта'),
  soon('sbp-sub-edit', 'Привязка счёта'),
  soon('sbp-sub-existed', 'Привязка счёта'),
]);

/** Settings of fast payments in the other tab; each needs a product and the network. */
export const sbpSettingsRoutes = pages([
  soon('sbp-setup', 'Настройка СБП'),
  soon('sbp-set-pull-banks', 'Запросы из других банков'),
  soon('sbp-bank', 'Банк по умолчанию'),
  soon('sbp-pay-setup', 'СБПэй'),
  soon('sbp-sub-list', 'Привязки счетов'),
  soon('sbp-agreement', 'Согласие'),
]);

/** Reachable without a product. */
export const sbpDeleteBankRoutes = pages([soon('spb-delete-bank', 'Банк по умолчанию')]);
