import { booleanAttribute, Component, computed, inject, input, output, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { controlSignals } from '@app/core/forms/control-signals';
import { FormInputComponent } from '@app/shared/components/form-input/form-input.component';
import { PasswordService } from '../password.service';

/** A new password, typed twice and held to the bank's rules. */
@Component({
  selector: 'app-new-password',
  imports: [FormInputComponent, ReactiveFormsModule],
  template: `
    <ng-container [formGroup]="passwords">
      <div>
        <app-form-input
          label="Новый пароль"
          type="password"
          formControlName="password"
          describedBy="wrong-password"
          [darkmode]="darkmode()"
        />
        <small role="alert" id="wrong-password">{{ wrongPassword() }}</small>
      </div>
      <div>
        <app-form-input
          label="Повторите пароль"
          type="password"
          formControlName="password2"
          describedBy="wrong-repeat"
          [darkmode]="darkmode()"
          (keydown.enter)="confirmed.emit()"
          (keydown.shift.enter)="confirmed.emit()"
        />
        <small role="alert" id="wrong-repeat">{{ wrongRepeat() }}</small>
      </div>
    </ng-container>
  `,
  styleUrl: './password-fields.css',
  host: { '[class.dark]': 'darkmode()' },
})
export class NewPasswordComponent {
  readonly #service = inject(PasswordService);

  readonly darkmode = input(false, { transform: booleanAttribute });
  /** The keyboard's Enter key was pressed. */
  readonly confirmed = output<void>();

  protected readonly passwords = new FormGroup({
    password: new FormControl('', { nonNullable: true, validators: Validators.required }),
    password2: new FormControl('', { nonNullable: true, validators: Validators.required }),
  });
  readonly #form = controlSignals(this.passwords);
  protected readonly wrongPassword = signal<string | undefined>(undefined);
  protected readonly wrongRepeat = signal<string | undefined>(undefined);
  readonly ready = computed(() => this.#form.valid() && !this.wrongPassword() && !this.wrongRepeat());

  constructor() {
    const { password, password2 } = this.passwords.controls;
    password.valueChanges.pipe(takeUntilDestroyed()).subscribe((typed) => {
      this.passwordCheck();
      if (typed === password2.value) this.wrongRepeat.set(undefined);
    });
    password2.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.wrongRepeat.set(undefined));
    // Whatever has been typed by then is checked, too.
    void this.#service.getPasswordRules().then(() => this.passwordCheck());
  }

  passwordCheck(): void {
    this.wrongPassword.set(this.#service.passwordCheck(this.passwords.controls.password.value));
  }

  /** The password, when it may be sent. Rules that came late may still refuse it. */
  async accepted(): Promise<string | undefined> {
    const { password, password2 } = this.passwords.getRawValue();
    if (!password) return undefined;
    if (password !== password2) {
      this.wrongRepeat.set('Пароли не совпадают');
      return undefined;
    }
    if (!this.#service.passwordRules) await this.#service.getPasswordRules();
    this.passwordCheck();
    return this.wrongPassword() ? undefined : password;
  }
}
