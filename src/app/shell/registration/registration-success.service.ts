import { Injectable, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { SignInAlerts } from '../login/sign-in-alerts.service';
import type { LoginNavigationState } from '../sign-in.types';

/** Ends a successful registration: opens the login page with the new login filled in. */
@Injectable({ providedIn: 'root' })
export class RegistrationSuccess {
  readonly #alerts = inject(SignInAlerts);
  readonly #navigation = inject(NavigationService);

  tellIssued(login: string): Promise<void> {
    return this.#tell(
      login,
      `Ваш логин: ${login}. Пароль выслан в SMS. Используйте указанные данные для входа в интернет банк`,
    );
  }

  tellChosen(login: string): Promise<void> {
    return this.#tell(login, 'Используйте логин и пароль для входа в интернет банк');
  }

  async #tell(login: string, message: string): Promise<void> {
    const header = 'Регистрация / восстановление успешно пройдены';
    await this.#alerts.insist({ header, message, buttons: ['Войти'] });
    const state: LoginNavigationState = { login };
    await this.#navigation.root('login', state, { animated: true });
  }
}
