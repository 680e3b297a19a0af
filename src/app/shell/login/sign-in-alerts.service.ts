import { Injectable, inject } from '@angular/core';
import { AlertController } from '@ionic/angular/alert-controller';
import { closedByApp } from '@app/core/navigation/overlays';
import { okCyrillicSmall } from '@app/core/utils/button-texts';

type AlertOptions = NonNullable<Parameters<AlertController['create']>[0]>;

/** The alerts of the sign-in pages. They stand by themselves: the app's other alerts do not replace them. */
@Injectable({ providedIn: 'root' })
export class SignInAlerts {
  readonly #controller = inject(AlertController);

  /** With one button, "Ок" unless another text is given. Done when the alert has gone. */
  async show(options: AlertOptions, button = okCyrillicSmall): Promise<void> {
    await this.#open({ buttons: [button], ...options });
  }

  /**
   * Stays until the customer has answered by a button: when the app closes all windows on its way to another page, the
   * alert comes back over that page. Delivers the role of the button.
   */
  async insist(options: AlertOptions, prepare?: (alert: HTMLIonAlertElement) => void): Promise<string | undefined> {
    for (;;) {
      const role = await this.#open({ backdropDismiss: false, ...options }, prepare);
      if (role !== closedByApp) return role;
    }
  }

  async #open(options: AlertOptions, prepare?: (alert: HTMLIonAlertElement) => void): Promise<string | undefined> {
    const alert = await this.#controller.create(options);
    prepare?.(alert);
    await alert.present();
    return (await alert.onDidDismiss()).role;
  }
}
