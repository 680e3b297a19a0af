import { Component, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { ToastController } from '@ionic/angular/toast-controller';
import { DigestService } from '@app/core/api/digest.service';
import { isSilent } from '@app/core/api/silent-errors';
import { AuthService } from '@app/core/auth/auth.service';
import { controlSignals } from '@app/core/forms/control-signals';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { errorMessageOf } from '@app/core/utils/errors';
import { PasswordService } from '@app/other/password.service';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { FormInputComponent } from '@app/shared/components/form-input/form-input.component';
import { LoaderControlService } from '@app/shared/components/loader/loader-control.service';
import { SignInAlerts } from '../login/sign-in-alerts.service';
import type { PinNavigationState } from '../sign-in.types';

/** The bank let the customer in for the last time with this password: he sets a new one and goes on to his PIN. */
@Component({
  selector: 'app-password-expired',
  imports: [ButtonComponent, FormInputComponent, ReactiveFormsModule],
  templateUrl: './password-expired.component.html',
  styleUrl: './password-expired.component.css',
})
export class PasswordExpiredComponent {
  readonly #alerts = inject(SignInAlerts);
  readonly #auth = inject(AuthService);
  readonly #digest = inject(DigestService);
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #passwords = inject(PasswordService);
  readonly #toasts = inject(ToastController);
  readonly #here = untilLeft();

  readonly login = input.required<string>();
  readonly oldPassword = input.required<string>();

  protected readonly passwords = new FormGroup({
    password: new FormControl('', { nonNullable: true, validators: Validators.required }),
    password2: new FormControl('', { nonNullable: true, validators: Validators.required }),
  });
  protected readonly form = controlSignals(this.passwords);
  protected readonly wrongPassword = signal<string | undefined>(undefined);
  protected readonly wrongRepeat = signal<string | undefined>(undefined);

  #busy = false;

  constructor() {
    const { password, password2 } = this.passwords.controls;
    password.valueChanges.pipe(takeUntilDestroyed()).subscribe((typed) => {
      this.passwordCheck();
      if (typed === password2.value) this.wrongRepeat.set(undefined);
    });
    password2.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.wrongRepeat.set(undefined));
    // Whatever has been typed by then is checked, too.
    void this.#passwords.getPasswordRules().then(() => this.passwordCheck());
  }

  passwordCheck(): void {
    this.wrongPassword.set(this.#passwords.passwordCheck(this.passwords.controls.password.value));
  }

  async changePassword(): Promise<void> {
    if (this.#busy || this.passwords.invalid) return;
    const { password, password2 } = this.passwords.getRawValue();
    if (password !== password2) {
      this.wrongRepeat.set('Пароли не совпадают');
      return;
    }
    this.#busy = true;
    try {
      if (await this.#here(this.#loader.during(this.#change(password)))) await this.#goOn();
    } catch (error) {
      if (!isSilent(error)) await this.#alerts.show({ header: 'Внимание!', message: errorMessageOf(error, '') });
    } finally {
      this.#busy = false;
    }
  }

  /** False when the rules, which came late, refuse the password. */
  async #change(password: string): Promise<boolean> {
    if (!this.#passwords.passwordRules) await this.#passwords.getPasswordRules();
    this.passwordCheck();
    if (this.wrongPassword()) return false;
    await this.#passwords.changePassword(this.oldPassword(), password);
    this.#digest.resetErrorResponse();
    await this.#auth.setPrimaryAuthorizationData(this.login(), password);
    return true;
  }

  async #goOn(): Promise<void> {
    const state: PinNavigationState = { mode: 'registration' };
    await this.#navigation.root('pin', state, { animated: true });
    const toast = await this.#toasts.create({
      message: 'Пароль успешно изменен!',
      duration: 3000,
      position: 'top',
      // Below the title that says what comes next.
      positionAnchor: document.querySelector<HTMLElement>('page-pin header') ?? undefined,
      cssClass: 'toast-success',
    });
    await toast.present();
  }
}
