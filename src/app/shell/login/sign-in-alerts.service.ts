import { Injectable, inject } from '@angular/core';
import type { ApiErrorBody, HttpAnswer } from '@app/core/api/api.types';
import { readChallenge } from '@app/core/api/digest-challenge';
import { refusedWithText, wrongSecret } from '@app/core/api/digest.service';
import { readStep } from '@app/core/navigation/headings';
import { AlertController } from '@app/core/navigation/overlay-controllers';
import { insist } from '@app/core/navigation/overlays';
import { okCyrillicSmall, okLatin } from '@app/core/utils/button-texts';
import { failureText } from '@app/core/utils/errors';
import type { AlertAnswer, AlertValues } from '@app/core/alerts/alerts.types';

type AlertOptions = NonNullable<Parameters<AlertController['create']>[0]>;

export const isWrongSecret = ({ status, body }: HttpAnswer<ApiErrorBody | null>): boolean =>
  status === 401 && Number(body?.errorCode) === wrongSecret;

/** The alerts of the sign-in pages. They stand by themselves: the app's other alerts do not replace them. */
@Injectable({ providedIn: 'root' })
export class SignInAlerts {
  readonly #controller = inject(AlertController);

  /** With one button, "Ок" unless another text is given. Done when the alert has gone. */
  async show(options: AlertOptions, button = okCyrillicSmall): Promise<void> {
    const alert = await this.#controller.create({ buttons: [button], ...options });
    await alert.present();
    await alert.onDidDismiss();
    // The button to which the focus would return can't be pressed without a password.
    void readStep();
  }

  /** Tells why the bank refused the sign-in; `wrong` says it of a wrong password or PIN. False: not such a refusal. */
  showRefusal(failure: HttpAnswer<ApiErrorBody | null>, wrong: string): boolean {
    const blockedUntil = readChallenge(failure)?.params['unblockTime'];
    const told = failure.status === 401 && Number(failure.body?.errorCode) === refusedWithText;
    if (blockedUntil === undefined && !told && !isWrongSecret(failure)) return false;
    const reason = told ? failureText(failure.body, wrong) : wrong;
    const subHeader = blockedUntil === undefined ? reason : `Вы заблокированы до: ${blockedUntil}`;
    void this.show({ header: 'Ошибка авторизации', subHeader });
    return true;
  }

  /** A failure without words of its own, the bank's or the phone's, counts as one of the network. */
  showConnectionFailure(error: unknown): Promise<void> {
    const usual = 'Ошибка подключения к серверу. Проверьте наличие сети или попробуйте позже.';
    return this.show({ header: 'Внимание', subHeader: failureText(error, usual) }, okLatin);
  }

  showNoNetwork(): Promise<void> {
    return this.show({ header: 'Ошибка сети', subHeader: 'Вы не подключены к сети интернет' });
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
