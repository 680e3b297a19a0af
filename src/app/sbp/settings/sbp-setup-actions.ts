import type { PlainAddress } from '@app/core/navigation/page-states';
import { SbpPermission } from '@app/core/settings/server-setting-keys';
import type { SbpPermissions } from '../sbp.types';

/** One row of the settings menu: a switch, or the way to a page. */
export interface SbpSetupAction {
  readonly title: string;
  readonly type:
    'sbpAgree' | 'sbpPaymentDefault' | 'setPullBanks' | 'setDefaultBankSbp' | 'setSubList' | 'deteleBankName';
  readonly icon: string;
  /** The page that the row opens; a switch has none. */
  readonly page?: PlainAddress;
  /** What the bank must have switched on. */
  readonly setting: readonly SbpPermission[];
}

const sbpSetupActions: readonly SbpSetupAction[] = [
  { title: 'Включить переводы через СБП', type: 'sbpAgree', icon: 'sbp', setting: ['Agreement'] },
  {
    title: 'Оплата начислений через СБП по умолчанию',
    type: 'sbpPaymentDefault',
    icon: 'sbp',
    setting: ['SetPaymentDefault'],
  },
  {
    title: 'Запросы на перевод из других банков',
    type: 'setPullBanks',
    icon: 'circulation',
    page: 'other/sbp-set-pull-banks',
    setting: ['SetPullBanks'],
  },
  {
    title: 'Установить банк по умолчанию в СБП',
    type: 'setDefaultBankSbp',
    icon: 'account',
    page: 'other/sbp-bank',
    setting: ['SetDefaultBank'],
  },
  {
    title: 'Настройки привязки счета',
    type: 'setSubList',
    icon: 'doc-config',
    page: 'other/sbp-sub-list',
    setting: ['TansferByQrcode', 'LinkPay'],
  },
  {
    title: 'Удалить банк по умолчанию в СБП',
    type: 'deteleBankName',
    icon: 'close_circle',
    page: 'other/spb-delete-bank',
    setting: ['DelDefaultBank'],
  },
];

export const offeredActions = (settings: SbpPermissions['settings']): SbpSetupAction[] =>
  sbpSetupActions.filter(({ setting }) => setting.every((permission) => settings[SbpPermission[permission]]));
