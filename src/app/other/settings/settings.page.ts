import { Component, computed, inject, signal } from '@angular/core';
import { AuthService } from '@app/core/auth/auth.service';
import type { FingerprintAvailability } from '@app/core/auth/auth.types';
import { ApiUrlService } from '@app/core/api/api-url.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { PushNotificationsService } from '@app/core/push/push-notifications.service';
import type { PushDevice } from '@app/core/push/push.types';
import { SettingsService } from '@app/core/storage/settings.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { IconListItemComponent } from '@app/shared/components/icon-list-item/icon-list-item.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { PageComponent } from '@app/shared/components/page/page.component';
import { PinWindowService } from '@app/shell/pin/pin-window.service';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/settings': undefined;
  }
}

interface Action {
  readonly type: string;
  readonly title: string;
  readonly icon: string;
  readonly subtitle?: string;
  readonly checkbox?: boolean;
  readonly checkboxChecked?: boolean;
  readonly disabled?: boolean;
  readonly tap: () => unknown;
}

const biometry: Readonly<Record<string, { title: string; icon: string }>> = {
  touch: { title: 'Вход по Touch ID', icon: 'fingerprint' },
  face: { title: 'Вход по Face ID', icon: 'faceid-mini' },
};
const fingerprint = { title: 'Вход по отпечатку', icon: 'fingerprint' };

/** The push token, or the bank's answer, may never come. */
const pushTimeoutMs = 5000;

/** What the customer decides about his safety and what the app shows. */
@Component({
  selector: 'page-settings',
  imports: [IconListItemComponent, LoaderComponent, PageComponent],
  template: `
    <app-page title="Настройки" backBtn>
      @if (loading()) {
        <app-loader />
      } @else {
        <div class="content">
          <div class="rows">
            @for (action of actions(); track action.type) {
              <app-icon-list-item
                [title]="action.title"
                [icon]="action.icon"
                [subtitle]="action.subtitle"
                [checkbox]="action.checkbox"
                [checkboxChecked]="action.checkboxChecked"
                [disabled]="action.disabled"
                (click)="clickItem(action)"
              />
            }
          </div>
          @if (version) {
            <p>Версия: {{ version }}</p>
          }
        </div>
      }
    </app-page>
  `,
  styles: `
    .content {
      display: flex;
      flex-direction: column;
      min-height: 100%;
    }
    .rows {
      padding: 8px 0 32px;
    }
    p {
      margin: auto 16px calc(24px + var(--app-home));
      color: var(--app-ink-2);
      font: var(--app-type-note);
      text-align: center;
    }
  `,
})
export class SettingsPage {
  readonly #alerts = inject(AlertsService);
  readonly #auth = inject(AuthService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #pinWindow = inject(PinWindowService);
  readonly #push = inject(PushNotificationsService);
  readonly #phoneSettings = inject(SettingsService);

  protected readonly version = inject(ApiUrlService).appVersion$.value;
  protected readonly loading = signal(true);

  readonly #blockedProducts = signal(false);
  readonly #fingerprint = signal<FingerprintAvailability>({ available: false });
  readonly #useFingerprint = signal(false);
  readonly #notification = signal(false);
  /** Which phone gets the pushes; absent until the bank has answered. */
  readonly #device = signal<PushDevice | undefined>(undefined);
  /** Rows at work: a push token may take its time, or never come. */
  readonly #busy = new Set<string>();

  readonly actions = computed((): Action[] => {
    const { available, type = '' } = this.#fingerprint();
    const device = this.#device();
    const other = device && !device.registered && device.deviceName;
    const lacksServices = this.#push.lacksServices();
    const getsPushes = this.#push.isAvailable && !lacksServices;
    return [
      { type: 'profile', title: 'Профиль', icon: 'user', tap: () => this.#navigation.forward('other/profile') },
      { type: 'resetPin', title: 'Сбросить код доступа', icon: 'pin', tap: () => this.resetPin() },
      { type: 'reRegistrationPin', title: 'Сменить код доступа', icon: 'pin', tap: () => this.changePin() },
      {
        type: 'passwordChange',
        title: 'Сменить пароль',
        icon: 'key',
        tap: () => this.#navigation.forward('other/password-change'),
      },
      {
        type: 'enableBlockedProducts',
        title: 'Отображать заблокированные продукты',
        icon: 'no-vision',
        checkbox: true,
        checkboxChecked: this.#blockedProducts(),
        tap: () => this.#toggleBlockedProducts(),
      },
      {
        type: 'enableNotification',
        title: getsPushes ? 'Включить PUSH-уведомления' : 'PUSH-уведомления',
        icon: 'notification-important',
        subtitle: lacksServices ? 'Нужны сервисы Google' : other ? `Активное устройство: ${other}` : undefined,
        checkbox: true,
        checkboxChecked: this.#notification(),
        disabled: !device || !getsPushes,
        tap: () => this.#toggleNotification(),
      },
      ...(available
        ? [
            {
              type: 'enableFingerprint',
              ...(biometry[type] ?? fingerprint),
              checkbox: true,
              checkboxChecked: this.#useFingerprint(),
              tap: () => this.#toggleFingerprint(),
            },
          ]
        : []),
      {
        type: 'userDevices',
        title: 'Доверенные устройства',
        icon: 'phone',
        tap: () => this.#navigation.forward('other/user-devices'),
      },
    ];
  });

  constructor() {
    void this.#load();
  }

  /** Also on the way back from the devices, where the one that gets the pushes may have been removed. */
  ionViewWillEnter(): void {
    this.#device.set(undefined);
    void this.#checkDevice();
  }

  protected async clickItem({ disabled, tap, type }: Action): Promise<void> {
    if (disabled || this.#busy.has(type)) return;
    this.#busy.add(type);
    try {
      await tap();
    } finally {
      this.#busy.delete(type);
    }
  }

  async resetPin(): Promise<void> {
    const { role } = await this.#alerts.ask({
      header: 'Сброс кода доступа',
      message: 'Вы уверены, что хотите сбросить код доступа?',
      cssClass: 'inverted-accent',
      buttons: [
        { text: 'Отмена', role: 'cancel' },
        { text: 'Сбросить', role: 'reset' },
      ],
    });
    if (role !== 'reset') return;
    try {
      await this.#loader.during(this.#endPushes().then(() => this.#auth.forgetPin()));
    } catch (error) {
      return this.#alerts.showFailure(error);
    }
    await this.#auth.clearAuthInfo(true, false);
    await this.#navigation.root('login');
  }

  async changePin(): Promise<void> {
    await this.#pinWindow.change();
    // Biometric sign-in goes off with the old PIN when the customer isn't recognised.
    this.#useFingerprint.set(!!(await this.#phoneSettings.getSetting('enableFingerprint')));
  }

  /** Loads the settings that the phone keeps itself. */
  async #load(): Promise<void> {
    const [blocked, useFingerprint, availability, notification] = await Promise.allSettled([
      this.#phoneSettings.getSetting('enableBlockedProducts'),
      this.#phoneSettings.getSetting('enableFingerprint'),
      this.#auth.fingerprintIsAvailable(),
      this.#phoneSettings.getSetting('enableNotification'),
    ]);
    const isOn = (read: PromiseSettledResult<unknown>): boolean => read.status === 'fulfilled' && !!read.value;
    this.#blockedProducts.set(isOn(blocked));
    this.#useFingerprint.set(isOn(useFingerprint));
    if (!this.#device()) this.#notification.set(isOn(notification));
    if (availability.status === 'fulfilled') this.#fingerprint.set(availability.value);
    this.loading.set(false);
  }

  /** Somebody else may have the phone next. The customer's own next sign-in registers it again. */
  async #endPushes(): Promise<void> {
    if (this.#notification()) await inTime(this.#push.unsubscribeDevice(), false);
  }

  /** The bank knows best which phone gets the pushes. Without its word the phone's own setting stands. */
  async #checkDevice(): Promise<void> {
    const device = await this.#here(inTime(this.#push.checkDevice(), { registered: false, failed: true }));
    if (!device.failed) {
      this.#notification.set(device.registered);
      await this.#phoneSettings.setSetting('enableNotification', device.registered);
    }
    this.#device.set(device);
  }

  async #toggleBlockedProducts(): Promise<void> {
    const shown = !this.#blockedProducts();
    await this.#phoneSettings.setSetting('enableBlockedProducts', shown);
    this.#blockedProducts.set(shown);
  }

  async #toggleNotification(): Promise<void> {
    const on = !this.#notification();
    if (!(await this.#here(on ? this.#push.registrationDevice() : this.#push.unsubscribeDevice()))) return;
    await this.#phoneSettings.setSetting('enableNotification', on);
    this.#notification.set(on);
    if (on) this.#device.set({ registered: true });
  }

  async #toggleFingerprint(): Promise<void> {
    const on = !this.#useFingerprint();
    // Also before it goes off: who has forgotten his PIN could not switch it on again.
    if (!(await this.#here(this.#pinWindow.prove()))) return;
    if (await this.#auth.setEnableFingerprint(on)) this.#useFingerprint.set(on);
  }
}

const inTime = <T>(answer: Promise<T>, otherwise: T): Promise<T> =>
  Promise.race([answer, new Promise<T>((resolve) => setTimeout(() => resolve(otherwise), pushTimeoutMs))]);
