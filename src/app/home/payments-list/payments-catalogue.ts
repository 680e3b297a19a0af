import type { ServerSettingKey } from '@app/core/settings/server-setting-keys';
import type { PaymentPageItem, PaymentsListItem, PaymentsListSection } from './payments-list.types';

type Switch = ServerSettingKey<'SERVICES/FL'>;

/** The bank's switches that decide which tiles are shown. */
export const settings = [
  'PAY/SERVICE',
  'PAY/SELF_FREE',
  'PAY/TRANSFER_RUR',
  'PAY/INVOICE',
  'PAY/SELF_CONVERSION',
  'PAY/TRANSFER_CURR',
  'SBP/TRANSFER_BY_PHONE',
  'SBP/SBP_REQUEST_PULL',
  'SBP/TRANSFER_BY_QRCODE',
  'SBP/LINK_PAY',
  'QR',
  'OTHER/DOC_MAKER',
] as const satisfies readonly Switch[];
export type CatalogueSwitches = Readonly<Record<(typeof settings)[number], boolean>>;

export const qrItem: PaymentsListItem = { name: 'Оплата по QR-коду', icon: 'qr-payment', link: 'p2pPage' };

const transfers: readonly PaymentPageItem[] = [
  { name: 'Себе', icon: 'user', link: 'yourself' },
  { name: 'Людям в\u00a0рублях', icon: 'rub-filled', link: 'transfer' },
  { name: 'С карты на карту', icon: 'card2card', link: 'p2p' },
  { name: 'Обмен валюты', icon: 'curr_exchange', link: 'currency-exchange' },
  { name: 'ИП/ Организациям', icon: 'business', link: 'transfer-org' },
  { name: 'В бюджет', icon: 'gis', link: 'transfer-gov' },
  { name: 'Перевод валюты', icon: 'dollar-coin', link: 'transfer-curr' },
];

/** Tiles that need a switch. */
const needs: Partial<Record<PaymentPageItem['link'], keyof CatalogueSwitches>> = {
  yourself: 'PAY/SELF_FREE',
  transfer: 'PAY/TRANSFER_RUR',
  'transfer-org': 'PAY/TRANSFER_RUR',
  'currency-exchange': 'PAY/SELF_CONVERSION',
  'transfer-curr': 'PAY/TRANSFER_CURR',
};

const sbpMenu: PaymentPageItem = { name: 'Система быстрых платежей', icon: 'sbp', link: 'transfer-sbp' };
const sbpByPhone: PaymentPageItem = { name: 'По номеру телефона', icon: 'phone', link: 'sbp' };

const charges: PaymentPageItem = { name: 'Начисления ГИС', icon: 'gis', link: 'gis' };
const references: PaymentPageItem = { name: 'Справки / Заявки', icon: 'description', link: 'references' };

/** The section of transfers. When the bank did not tell its switches, all tiles are shown. */
export function transfersSection(switches: CatalogueSwitches | undefined, cardToCard: boolean): PaymentsListSection {
  const title = 'Переводы';
  if (!switches) return { title, items: transfers };
  const items = transfers.filter(({ link }) => {
    const needed = needs[link];
    return link === 'p2p' ? cardToCard : !needed || switches[needed];
  });
  if (switches['SBP/SBP_REQUEST_PULL']) items.splice(1, 0, sbpMenu);
  else if (switches['SBP/TRANSFER_BY_PHONE']) items.splice(1, 0, sbpByPhone);
  return { title, items };
}

/** The services that stand before the bank's groups of providers. */
export const ownServices = (switches: CatalogueSwitches): PaymentPageItem[] => [
  ...(switches['PAY/INVOICE'] ? [charges] : []),
  ...(switches['OTHER/DOC_MAKER'] ? [references] : []),
];
