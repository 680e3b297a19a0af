import { Injectable, inject } from '@angular/core';
import { AlertController } from '@app/core/navigation/overlay-controllers';
import { insist } from '@app/core/navigation/overlays';
import { okCyrillicSmall, okLatin } from '@app/core/utils/button-texts';
import type { AlertAnswer, AlertValues } from '@app/shared/components/alerts/alerts.types';

type AlertOptions = NonNullable<Parameters<AlertController['create']>[0]>;

/** The alerts of the sign-in pages. They stand by themselves: the app's other alerts do not replace them. */
@Injectable({ providedIn: 'root' })
export class SignInAlerts {
  readonly #controller = inject(AlertController);

  /** With one button, "Ок" unless another text is given. Done when the alert has gone. */
  async show(options: AlertOptions, button = okCyrillicSmall): Promise<void> {
    const alert = await this.#controller.create({ buttons: [button], ...options });
    await alert.present();
    await alert.onDidDismiss();
  }

  showConnectionFailure(): Promise<void> {
    const subHeader = 'Ошибка подключения к серверу. Проверьте наличие сети или попробуйте позже.';
    return this.show({ header: 'Внимание', subHeader }, okLatin);
  }

  /** For a question: delivers the role of the button and what was typed. */
  async ask(options: AlertOptions): Promise<AlertAnswer> {
    const alert = await this.#controller.create({ backdropDismiss: false, ...options });
    await alert.present();
    alert.querySelector('input')?.focus();
    const { role, data } = await alert.onDidDismiss<{ values?: AlertValues }>();
    return { role, values: data?.values };
  }

  /** Stays until the customer has answered by a button; delivers its role. */
  insist(options: AlertOptions, prepare?: (alert: HTMLIonAlertElement) => void): Promise<string | undefined> {
    return insist(this.#controller, options, prepare);
  }
}
