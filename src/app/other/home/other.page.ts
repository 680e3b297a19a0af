import { Component, inject, resource } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';
import { lastShown } from '@app/core/customer/last-shown';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { TabState } from '@app/core/navigation/page-states';
import { PushNotificationsService } from '@app/core/push/push-notifications.service';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { SettingsService } from '@app/core/storage/settings.service';
import { MapService } from '@app/info/map.service';
import { ContactsBlockComponent } from '@app/info/shared/contacts-block.component';
import { CorrespondenceBlockComponent } from '@app/info/shared/correspondence-block.component';
import { ExchangeRatesBlockComponent } from '@app/info/shared/exchange-rates-block.component';
import { NewsBlockComponent } from '@app/info/shared/news-block.component';
import { SbpService } from '@app/sbp/sbp.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import type { TabBarConfig } from '@app/shared/components/tab-bar/tab-bar.types';
import { InactivityLock } from '@app/shell/inactivity-lock.service';
import { AvatarBlockComponent } from '../shared/avatar-block.component';
import { ShortContentBlockComponent } from '@app/shared/components/short-content-block/short-content-block.component';
import { KboStatementBlockComponent } from './kbo-statement-block.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    other: TabState | undefined;
  }
}

/** Home of the tab "Ещё": who the customer is, the way out, and a glance at everything the bank tells. */
@Component({
  selector: 'page-other',
  imports: [
    AvatarBlockComponent,
    ButtonComponent,
    ContactsBlockComponent,
    CorrespondenceBlockComponent,
    ExchangeRatesBlockComponent,
    KboStatementBlockComponent,
    LoaderComponent,
    NewsBlockComponent,
    PageComponent,
    ShortContentBlockComponent,
    SvgIconComponent,
  ],
  templateUrl: './other.page.html',
  styleUrl: './other.page.css',
})
export class OtherPage {
  readonly #alerts = inject(AlertsService);
  readonly #lock = inject(InactivityLock);
  readonly #map = inject(MapService);
  readonly #navigation = inject(NavigationService);
  readonly #push = inject(PushNotificationsService);
  readonly #sbp = inject(SbpService);
  readonly #serverSettings = inject(ServerSettingsService);
  readonly #phoneSettings = inject(SettingsService);

  protected readonly tabBarConfig: TabBarConfig = { active: 'other', tabBar: 'main' };
  protected readonly unread = toSignal(this.#push.getUnreadCount().pipe(map(Boolean)));
  /** Kinds of places on the map. */
  protected readonly tabsName = resource({ loader: () => this.#map.getTabsName() });
  protected readonly sbpSettings = lastShown('sbpSettings', () => this.#sbp.getSbpPermissionsSettings());
  protected readonly isExchangeRatesEnabled = lastShown('isExchangeRatesEnabled', () =>
    this.getExchangeRatesSettings(),
  );

  constructor() {
    this.#push.getNotificationsHistory(true);
  }

  async getExchangeRatesSettings(): Promise<boolean> {
    const key = 'GADGET/EXCHANGE_RATES';
    return (await this.#serverSettings.getBooleanSettings('SERVICES/COMMON', [key], true))[key];
  }

  showAlert(): void {
    void this.#alerts.showAlert({
      header: 'Выход',
      message: 'Вы действительно хотите выйти из приложения?',
      buttons: [
        { text: 'Отмена', role: 'cancel' },
        { text: 'Подтвердить', handler: () => void this.logoutIconClick() },
      ],
    });
  }

  /** Locks the app if the customer has a PIN; otherwise signs him out completely. */
  async logoutIconClick(): Promise<void> {
    await this.#lock.reAuthenticate(true);
  }

  goSettings(): void {
    void this.#navigation.forward('other/settings');
  }

  goNotifications(): void {
    void this.#navigation.forward('other/notifications');
  }

  goMap(type: string | undefined, position: 'middle' | 'bottom' = 'middle'): void {
    void this.#navigation.forward('other/map', { tabBarDisabled: true, type, position });
  }

  openSBP(): void {
    const settings = this.sbpSettings.hasValue() ? this.sbpSettings.value().settings : undefined;
    void this.#navigation.forward('other/sbp-setup', { settings });
  }

  openPrivacyPolicy(): void {
    this.#phoneSettings.openPrivacyPolicy();
  }

  readonly back = (): unknown =>
    this.#navigation.root('home', undefined, { animated: true, animationDirection: 'back' });
}
