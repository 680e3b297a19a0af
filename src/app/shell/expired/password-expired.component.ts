import { Component, Injector, inject, input, viewChild } from '@angular/core';
import { DigestService } from '@app/core/api/digest.service';
import { isSilent } from '@app/core/api/silent-errors';
import { AuthService } from '@app/core/auth/auth.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { presentToast } from '@app/core/navigation/toast';
import { untilLeft } from '@app/core/navigation/until-left';
import { failureText } from '@app/core/utils/errors';
import { PasswordService } from '@app/other/password.service';
import { NewPasswordComponent } from '@app/other/shared/new-password.component';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { oneAtATime } from '@app/core/loader/one-at-a-time';
import { SignInAlerts } from '../login/sign-in-alerts.service';

/** The bank let the customer in for the last time with this password: he sets a new one and goes on to his PIN. */
@Component({
  selector: 'app-password-expired',
  imports: [ButtonComponent, NewPasswordComponent],
  templateUrl: './password-expired.component.html',
  styleUrl: './password-expired.component.css',
})
export class PasswordExpiredComponent {
  readonly #alerts = inject(SignInAlerts);
  readonly #auth = inject(AuthService);
  readonly #digest = inject(DigestService);
  readonly #injector = inject(Injector);
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #passwords = inject(PasswordService);
  readonly #here = untilLeft();

  readonly login = input.required<string>();
  readonly oldPassword = input.required<string>();

  protected readonly fresh = viewChild.required(NewPasswordComponent);

  readonly changePassword = oneAtATime(async () => {
    if (!this.fresh().ready()) return;
    try {
      if (await this.#here(this.#loader.during(this.#change()))) await this.#goOn();
    } catch (error) {
      if (!isSilent(error)) await this.#alerts.show({ header: 'Внимание!', message: failureText(error) });
    }
  });

  /** False when the password isn't taken. */
  async #change(): Promise<boolean> {
    const password = await this.fresh().accepted();
    if (!password) return false;
    await this.#passwords.changePassword(this.oldPassword(), password);
    this.#digest.resetErrorResponse();
    await this.#auth.setPrimaryAuthorizationData(this.login(), password);
    return true;
  }

  async #goOn(): Promise<void> {
    await this.#navigation.root('pin', { mode: 'registration' }, { animated: true });
    await presentToast(this.#injector, { text: 'Пароль успешно изменен!', kind: 'success', onPinPage: true });
  }
}
