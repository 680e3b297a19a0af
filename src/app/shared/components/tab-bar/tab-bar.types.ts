import type { PageAddress } from '@app/core/navigation/page-states';

/** Pages that a tab opens as the only one. */
type TabLink = 'home' | 'operations' | 'payments' | 'chat' | 'other/correspondence-list' | 'other';

export interface TabBarButton {
  readonly name: string;
  /** Id in the icon sprite. */
  readonly icon: string;
  readonly link: TabLink | 'login' | 'other/map';
  /** The raised button. */
  readonly highlight?: boolean;
}

/** The tab bar that a page asks for. */
export interface TabBarConfig {
  /** Link of the current tab. */
  readonly active: PageAddress;
  /** Name of the set; only "main" has buttons. */
  readonly tabBar: string;
}

/** Chat and letters are never shown together: the bank's settings choose. */
export const TabBarButtons: readonly TabBarButton[] = [
  { name: 'Главная', icon: 'home', link: 'home' },
  { name: 'История', icon: 'operations', link: 'operations' },
  { name: 'Оплата', icon: 'payments', link: 'payments', highlight: true },
  { name: 'Чат', icon: 'chat', link: 'chat' },
  { name: 'Письма', icon: 'email', link: 'other/correspondence-list' },
  { name: 'Ещё', icon: 'other', link: 'other' },
];
