import { Injectable, inject } from '@angular/core';
import { AlertController } from '../navigation/overlay-controllers';
import { confirmCancel, isSilent, silentErrors } from '../api/silent-errors';
import type { ConfirmationType } from '../confirm/confirm.types';
import { readCode } from '../confirm/find-code';
import { NavigationService } from '../navigation/navigation.service';
import { closedByApp, insist } from '../navigation/overlays';
import { okCyrillic, okLatin } from '../utils/button-texts';
import { failureText } from '../utils/errors';
import { attemptsNote } from '../utils/words';
import type { AlertAction, AlertAnswer, AlertOptions, AlertValues, IonicAlertOptions } from './alerts.types';

/** The role of an alert that closes without an answer, to make room. */
const gaveWay = 'gave-way';

const nothingShown = Promise.resolve(false);

/**
 * The app's alerts. Texts are shown as they are; "<br>" and a line feed break the line. The methods that show an alert
 * resolve as soon as it begins to appear; `closed` waits until it has gone.
 */
@Injectable({ providedIn: 'root' })
export class AlertsService {
  readonly #controller = inject(AlertController);
  readonly #navigation = inject(NavigationService);

  #current?: HTMLIonAlertElement;
  #closed = nothingShown;

  /**
   * Shows why something failed: the bank's text, or "Ошибка сервера". Shows nothing for a failure that was shown
   * already or that the customer chose. With a `button` text the heading is "Внимание!".
   */
  async showFailure(error: unknown, button?: string): Promise<void> {
    if (isSilent(error)) this.#closed = nothingShown;
    else if (button === undefined) await this.showErrorAlert(failureText(error));
    else await this.showInfoAlert(failureText(error), button);
  }

  /**
   * Resolves when the latest alert has gone: true if the customer closed it, false if nothing was shown or the app
   * closed it on the way to another page.
   */
  closed(): Promise<boolean> {
    return this.#closed;
  }

  /** Shows a question like `showAlert`, and delivers the answer. */
  async ask<T = AlertValues>(options: AlertOptions): Promise<AlertAnswer<T>> {
    const alert = await this.#replace(options);
    // Not `onDidDismiss`: while the alert fades, taps already reach the screen below, which needs the answer by then.
    const { role, data } = (await alert?.onWillDismiss<{ values?: T }>()) ?? {};
    return { role, values: data?.values };
  }

  /** Stays until the customer has answered by a button, whatever page the app opens. Delivers its role. */
  insist(options: AlertOptions): Promise<string | undefined> {
    return insist(this.#controller, plainText(options), (alert) => addNodes(alert, options));
  }

  /** Opens over an alert that is already there. */
  async showInfoAlert(
    message: AlertOptions['message'],
    buttonText = okCyrillic,
    onClose?: () => unknown,
  ): Promise<void> {
    await this.#open({
      header: 'Внимание!',
      message,
      buttons: [{ text: buttonText, role: 'cancel', handler: () => void onClose?.() }],
    });
  }

  /** Says nothing about failures whose flow ended elsewhere. */
  async showErrorAlert(message?: string, onClose?: () => unknown): Promise<void> {
    if (silentErrors.includes(message)) {
      this.#closed = nothingShown;
      return;
    }
    await this.showAlert({
      header: 'Ошибка',
      message: message || 'Ошибка сервера',
      buttons: [{ text: okCyrillic, role: 'cancel', handler: () => void onClose?.() }],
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

  /** Tells the customer why he has been signed out, whatever else happens to the page. */
  showBlockedAlert(): void {
    const told = this.insist({
      header: 'Вы заблокированы',
      subHeader: 'Вы исчерпали количество попыток подтверждения',
      buttons: [okCyrillic],
    });
    void told.then(() => this.#navigation.root('login', undefined, { keep: true, force: true }));
  }

  showUnsuccessAlert(text: string): Promise<void> {
    return this.showAlert({
      header: 'Ошибка',
      subHeader: text,
      buttons: [{ text: 'Закрыть', handler: () => void this.#navigation.root('home') }],
    });
  }

  /** Replaces the alert shown last, unless that one asks for a code. Done as soon as the new one begins to appear. */
  async showAlert(options: AlertOptions): Promise<void> {
    await this.#replace(options);
  }

  /** @spare */
  async dismiss(): Promise<void> {
    const current = this.#current;
    this.#current = undefined;
    await current?.dismiss(undefined, gaveWay);
  }

  /**
   * Delivers what was typed; fails with "confirmCancel" however else the prompt closes. It stays open for an entry that
   * is not accepted.
   */
  showConfirmSmsAlert(
    text: string,
    leftAttempts?: number | string,
    preHeader?: string,
    accepts?: (values: AlertValues) => boolean,
  ): Promise<AlertValues> {
    return this.#prompt(
      (confirm, cancel) => this.generateAlertOptions(confirm, cancel, text, leftAttempts, preHeader),
      accepts,
    );
  }

  /** The prompt for an SMS code. It stays open when `confirm` answers false. */
  generateAlertOptions(
    confirm: AlertAction,
    cancel: AlertAction,
    text: string,
    leftAttempts?: number | string,
    preHeader?: string,
  ): AlertOptions {
    const header = 'Подтверждение';
    const question = text + attemptsNote(leftAttempts);
    return {
      ...(preHeader ? { header: preHeader, subHeader: header, message: question } : { header, subHeader: question }),
      cssClass: preHeader ? ['inverted-accent', 'with-pre-header'] : 'inverted-accent',
      inputs: [codeInput('SMS')],
      buttons: [
        { text: 'Отмена', role: 'cancel', handler: (values: AlertValues) => void cancel(values) },
        { text: okLatin, handler: (values: AlertValues) => confirm(values) as boolean },
      ],
    };
  }

  /** Fails like `showConfirmSmsAlert`, and for a type that has no such prompt. */
  showPinAlert(
    type: ConfirmationType,
    header?: string,
    leftAttempts?: number | string,
    accepts?: (values: AlertValues) => boolean,
  ): Promise<AlertValues> {
    return this.#prompt((confirm) => this.generatePinAlertOptions(confirm, type, header, leftAttempts), accepts);
  }

  generatePinAlertOptions(
    confirm: AlertAction,
    type: ConfirmationType,
    header = 'Подтверждение регистрации пин-кода',
    leftAttempts?: number | string,
  ): AlertOptions | undefined {
    const label = pinConfirmations[type];
    if (!label) return undefined;
    return {
      header,
      subHeader: `Введите ${label.toLowerCase()}${attemptsNote(leftAttempts)}`,
      inputs: [type.startsWith('NOTIFY') ? codeInput(label) : { name: 'code', placeholder: label, type: 'password' }],
      buttons: [
        { text: 'Отмена', role: 'cancel' },
        { text: 'Подтвердить', handler: (values: AlertValues) => confirm(values) as boolean },
      ],
    };
  }

  #replace(options: AlertOptions): Promise<HTMLIonAlertElement | undefined> {
    this.#makeRoom();
    return this.#open(options, true);
  }

  #makeRoom(): void {
    if (!this.#current?.inputs.length) void this.#current?.dismiss(undefined, gaveWay);
  }

  #open(options: AlertOptions, replaces = false): Promise<HTMLIonAlertElement | undefined> {
    const opening = this.#present(options, replaces);
    this.#closed = opening.then(
      async (alert) => !!alert && ![closedByApp, gaveWay].includes((await alert.onDidDismiss()).role!),
      () => false,
    );
    return opening;
  }

  async #present(options: AlertOptions, replaces: boolean): Promise<HTMLIonAlertElement | undefined> {
    const earlier = this.#current;
    const alert: HTMLIonAlertElement = await this.#controller.create({
      backdropDismiss: false,
      ...plainText(options),
      buttons: options.buttons?.map((button) => markingRefusal(button, () => alert.querySelector('input'))),
    });
    // Nothing may lie over the page on which the app is being locked.
    if (this.#navigation.locked()) {
      alert.remove();
      return undefined;
    }
    // When two requests fail at once, the first one's alert wasn't there yet to be replaced: it is closed now.
    if (replaces && this.#current !== earlier) this.#makeRoom();
    this.#current = alert;
    addNodes(alert, options);
    const shown = alert.present();
    if (options.inputs?.length) void shown.then(() => alert.querySelector('input')?.focus());
    return alert;
  }

  async #prompt(
    prompt: (confirm: AlertAction, cancel: AlertAction) => AlertOptions | undefined,
    accepts: (values: AlertValues) => boolean = () => true,
  ): Promise<AlertValues> {
    let answer: AlertValues | undefined;
    const options = prompt(
      (values) => {
        if (!accepts(values)) return false;
        answer = values;
        return true;
      },
      () => undefined,
    );
    if (!options) throw new Error('This is not confirmed by a prompt');
    const alert = await this.#replace(options);
    await alert?.onDidDismiss();
    if (!answer) throw confirmCancel;
    return answer;
  }
}

const pinConfirmations: Readonly<Record<string, string | undefined>> = {
  USER_PASSWORD: 'Пароль пользователя',
  USER_QUESTION: 'Ответ на проверочный вопрос',
  NOTIFY: 'SMS-код',
  NOTIFY_GOST: 'SMS-код',
};

/**
 * An input for the code of an SMS: it has the digit keypad and keeps leading zeros. Of a pasted message only the code
 * stays, so no `maxlength` may cut it before. Enter confirms.
 */
export function codeInput(placeholder: string, length = Infinity): NonNullable<AlertOptions['inputs']>[number] {
  let code = '';
  return {
    name: 'code',
    placeholder,
    type: 'tel',
    attributes: {
      inputmode: 'numeric',
      autocomplete: 'one-time-code',
      onInput: ({ target, inputType, data }: InputEvent) => {
        const input = target as HTMLInputElement;
        // A code that the keyboard offers comes at once: it takes the place of what was typed before.
        if (inputType === 'insertText' && data && data.length >= 4 && data !== input.value) {
          input.value = data;
          input.dispatchEvent(new Event('input'));
          return;
        }
        const digits = readCode(input.value);
        // A further digit pushes out none of a complete code, wherever it was typed.
        code = digits.length > length && code.length === length ? code : digits.slice(0, length);
        write(input, code);
      },
      onPaste: ({ target }: Event) => {
        const input = target as HTMLInputElement;
        input.removeAttribute('maxlength');
        input.select();
      },
      onKeydown: ({ key, repeat, target }: KeyboardEvent) => {
        if (key !== 'Enter' || repeat) return;
        (target as Element).closest('ion-alert')?.querySelector<HTMLElement>('.alert-button:last-child')?.click();
      },
    },
  };
}

/** The caret stays behind the same digit, as if what is left out had never been typed. */
function write(input: HTMLInputElement, code: string): void {
  if (code === input.value) return;
  const caret = input.selectionStart! - (input.value.length - code.length);
  input.value = code;
  input.setSelectionRange(caret, caret);
  input.dispatchEvent(new Event('input'));
}

type Button = NonNullable<AlertOptions['buttons']>[number];

/** The prompt stays open for an entry that is not accepted: the field is marked, or the button would seem dead. */
function markingRefusal(button: Button, field: () => HTMLInputElement | null): Button {
  if (typeof button === 'string' || !button.handler) return button;
  const { handler } = button;
  return {
    ...button,
    handler: (values) => {
      const answer = handler(values);
      const input = answer === false ? field() : null;
      if (input) {
        input.ariaInvalid = 'true';
        input.addEventListener('input', () => (input.ariaInvalid = null), { once: true });
        input.focus();
      }
      return answer;
    },
  };
}

const plainText = ({ message, ...options }: AlertOptions): IonicAlertOptions => ({
  ...options,
  message: typeof message === 'string' ? message.replace(/<\/?br\s*\/?>/gi, '\n') : message && '',
});

function addNodes(alert: HTMLIonAlertElement, { message }: AlertOptions): void {
  if (message && typeof message !== 'string') alert.querySelector('.alert-message')?.append(...message);
}
