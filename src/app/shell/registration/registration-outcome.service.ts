import { Injectable, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { failureText } from '@app/core/utils/errors';
import { isFilled } from '@app/core/utils/values';
import { SignInAlerts } from '../login/sign-in-alerts.service';

/** Tells what became of a registration, and opens the login page with the new login filled in. */
@Injectable({ providedIn: 'root' })
export class RegistrationOutcome {
  readonly #alerts = inject(SignInAlerts);
  readonly #navigation = inject(NavigationService);

  tellIssued(login: string): Promise<void> {
    return this.#tellSuccess(
      login,
      `Ваш логин: ${login}. Пароль выслан в SMS. Используйте указанные данные для входа в интернет банк`,
    );
  }

  tellChosen(login: string): Promise<void> {
    return this.#tellSuccess(login, 'Используйте логин и пароль для входа в интернет банк');
  }

  /**
   * When no answer came, the bank may have done all it was asked for. So it may when it refuses the same request after
   * that, which `doubtful` tells. Delivers whether there is such a doubt.
   */
  async tellFailure(error: unknown, doubtful = false, login?: string): Promise<boolean> {
    const header = 'Внимание!';
    const refused = isFilled(error);
    if (refused && !doubtful) {
      await this.#alerts.show({ header, message: failureText(error) });
      return false;
    }
    const { role } = await this.#alerts.ask({
      header,
      subHeader: refused ? failureText(error) : 'Банк не ответил',
      message: 'Возможно, регистрация уже завершена. Попробуйте войти.',
      buttons: [{ text: 'Закрыть', role: 'cancel' }, enter],
    });
    if (role === enter.role) await this.#openLogin(login);
    return true;
  }

  async #tellSuccess(login: string, message: string): Promise<void> {
    const header = 'Регистрация / восстановление успешно пройдены';
    await this.#alerts.insist({ header, message, buttons: [enter] });
    await this.#openLogin(login);
  }

  async #openLogin(login?: string): Promise<void> {
    await this.#navigation.root('login', { login }, { animated: true });
  }
}

const enter = { text: 'Войти', role: 'enter' };
