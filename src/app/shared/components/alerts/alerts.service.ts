import { Injectable, inject } from '@angular/core';
import { AlertController } from '@ionic/angular/alert-controller';
import { confirmCancel, silentErrors } from '@app/core/api/silent-errors';
import type { ConfirmationType } from '@app/core/confirm/confirm.types';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { LoaderControlService } from '../loader/loader-control.service';
import type { AlertAction, AlertOptions, AlertValues } from './alerts.types';

/** The app's alerts. Texts are shown as they are; "<br>" and a line feed break the line. */
@Injectable({ providedIn: 'root' })
export class AlertsService {
  readonly #controller = inject(AlertController);
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);

  #current?: HTMLIonAlertElement;

  /** Opens over an alert that is already there. */
  showInfoAlert(message: string, buttonText = 'ОК', onClose?: () => unknown): Promise<void> {
    return this.#open({
      header: 'Внимание!',
      message,
      buttons: [{ text: buttonText, role: 'cancel', handler: () => void onClose?.() }],
    });
  }

  /** Says nothing about failures whose flow ended elsewhere. */
  async showErrorAlert(message?: string, onClose?: () => unknown): Promise<void> {
    if (silentErrors.includes(message)) return;
    await this.showAlert({
      header: 'Ошибка',
      message: message || 'Ошибка сервера',
      buttons: [{ text: 'ОК', role: 'cancel', handler: () => void onClose?.() }],
    });
  }

  noPaymentAccs(): Promise<void> {
    return this.showAlert({
      header: 'Внимание!',
      message: 'Нет доступных счетов для совершения перевода',
      buttons: [
        { text: 'Закрыть', handler: () => void this.#navigation.root('payments', undefined, { animated: true }) },
      ],
    });
  }

  showBlockedAlert(): Promise<void> {
    return this.showAlert({
      header: 'Вы заблокированы',
      subHeader: 'Вы исчерпали количество попыток подтверждения',
      buttons: [{ text: 'ОК', handler: () => void this.#navigation.root('login') }],
    });
  }

  showUnsuccessAlert(text: string): Promise<void> {
    return this.showAlert({
      header: 'Ошибка',
      subHeader: text,
      buttons: [{ text: 'Закрыть', handler: () => void this.#navigation.root('home') }],
    });
  }

  /** Replaces the alert shown last. Done as soon as the new one begins to appear. */
  async showAlert(options: AlertOptions): Promise<void> {
    void this.#current?.dismiss();
    await this.#open(options);
  }

  async dismiss(): Promise<void> {
    const current = this.#current;
    this.#current = undefined;
    await current?.dismiss();
  }

  /** Delivers what was typed; fails with "confirmCancel" however else the prompt closes. */
  showConfirmSmsAlert(text: string, leftAttempts?: number | string, preHeader?: string): Promise<AlertValues> {
    return this.#ask((confirm, cancel) => this.generateAlertOptions(confirm, cancel, text, leftAttempts, preHeader));
  }

  generateAlertOptions(
    confirm: AlertAction,
    cancel: AlertAction,
    text: string,
    _leftAttempts?: number | string,
    preHeader?: string,
  ): AlertOptions {
    return {
      header: 'Подтверждение',
      subHeader: text,
      message: preHeader,
      inputs: [{ name: 'code', placeholder: 'SMS', type: 'text', attributes: { inputmode: 'numeric' } }],
      buttons: [
        { text: 'Отмена', role: 'cancel', handler: (values) => void cancel(values) },
        { text: 'OK', handler: (values) => confirm(values) as boolean },
      ],
    };
  }

  showPinAlert(type: ConfirmationType, header?: string, leftAttempts?: number | string): Promise<AlertValues> {
    return this.#ask((confirm) => this.generatePinAlertOptions(confirm, type, header, leftAttempts));
  }

  generatePinAlertOptions(
    confirm: AlertAction,
    _type: ConfirmationType,
    header = 'Подтверждение регистрации пин-кода',
    _leftAttempts?: number | string,
  ): AlertOptions {
    return {
      header,
      inputs: [{ name: 'code', type: 'text', attributes: { inputmode: 'numeric' } }],
      buttons: [{ text: 'Подтвердить', handler: (values) => confirm(values) as boolean }],
    };
  }

  async #open(options: AlertOptions): Promise<void> {
    const alert = await this.#controller.create({ backdropDismiss: false, ...options });
    this.#current = alert;
    void alert.present();
  }

  #ask(options: (confirm: AlertAction, cancel: AlertAction) => AlertOptions): Promise<AlertValues> {
    const answer = new Promise<AlertValues>((resolve, reject) => {
      this.showAlert(options(resolve, () => reject(confirmCancel))).catch(reject);
    });
    return this.#loader.aside(answer);
  }
}
