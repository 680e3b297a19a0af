import { Injectable, inject } from '@angular/core';
import { AppHelper } from '@app/core/app/app-helper.service';
import { oneAtATime } from '@app/core/loader/one-at-a-time';
import { LocalStore } from '@app/core/storage/local-store.service';
import { SettingsService } from '@app/core/storage/settings.service';
import { LocalStorageKeys } from '@app/core/storage/storage.types';
import { SignInAlerts } from './sign-in-alerts.service';

const request = 'Для продолжения использования приложения, примите условия обработки информации, указанные в ';
const policy = 'Политике конфиденциальности';

/** Asks once on this phone whether the customer accepts the bank's privacy policy. */
@Injectable({ providedIn: 'root' })
export class ConsentService {
  readonly #alerts = inject(SignInAlerts);
  readonly #phoneSettings = inject(SettingsService);
  readonly #store = inject(LocalStore);

  readonly ask = oneAtATime(async () => {
    if (await this.#agreed()) return;
    await this.#alerts.insist(
      {
        header: 'Мы заботимся о вашей безопасности',
        message: request + policy,
        keyboardClose: true,
        buttons: [
          {
            text: 'Выйти',
            handler: () => {
              void AppHelper.ExitApp();
              return false;
            },
          },
          { text: 'Принять', handler: () => void this.#store.set(LocalStorageKeys.agreed, true) },
        ],
      },
      (alert) => this.#linkPolicy(alert),
    );
  });

  async #agreed(): Promise<boolean> {
    return (await this.#store.get(LocalStorageKeys.agreed).catch(() => false)) === true;
  }

  /** Alerts show plain text: the end of this one becomes a link. */
  #linkPolicy(alert: HTMLIonAlertElement): void {
    const text = alert.querySelector('.alert-message')?.firstChild;
    if (!(text instanceof Text)) return;
    const link = document.createElement('a');
    link.href = '#';
    link.addEventListener('click', (event) => {
      event.preventDefault();
      this.#phoneSettings.openPrivacyPolicy();
    });
    const words = text.splitText(request.length);
    words.replaceWith(link);
    link.append(words);
  }
}
