import { Component, type OnInit, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators, type ValidationErrors } from '@angular/forms';
import { controlSignals } from '@app/core/forms/control-signals';
import { untilLeft } from '@app/core/navigation/until-left';
import { paymentFormField } from '@app/documents/payment-form.types';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { oneAtATime } from '@app/core/loader/one-at-a-time';
import { canSignIn } from '../login/login-protocol';
import {
  RegistrationCredentialsService,
  type CredentialsSettings,
  type PasswordComplexityCheck,
} from './registration-credentials.service';
import { RegistrationPageComponent } from './registration-page.component';
import { RegistrationOutcome } from './registration-outcome.service';

const wrongLogin = 'В логине могут быть только русские и латинские буквы, цифры и знаки';

/** The customer chooses his login and password. */
@Component({
  selector: 'app-registration-credentials',
  imports: [ButtonComponent, PaymentFormComponent, RegistrationPageComponent],
  template: `
    <app-registration-page>
      <app-payment-form [formGroup]="credentials" [formFieldsList]="formFields" />
      <app-button shadow [disabled]="!form.valid()" (buttonClicked)="submit()">Далее</app-button>
    </app-registration-page>
  `,
})
export class RegistrationCredentialsComponent implements OnInit {
  readonly #loader = inject(LoaderControlService);
  readonly #service = inject(RegistrationCredentialsService);
  readonly #outcome = inject(RegistrationOutcome);
  readonly #here = untilLeft();

  #settings?: CredentialsSettings;

  readonly docId = input.required<string>();
  readonly clientUuid = input.required<string>();

  protected readonly credentials = new FormGroup({
    username: new FormControl('', {
      nonNullable: true,
      validators: [Validators.required, ({ value }) => (canSignIn(value as string) ? null : { letters: true })],
    }),
    password: new FormControl('', {
      nonNullable: true,
      validators: [Validators.required, ({ value }) => this.#validatePassword(value as string)],
    }),
    confirm: new FormControl('', {
      nonNullable: true,
      validators: [Validators.required, ({ value }) => this.#validateConfirm(value as string)],
    }),
  });
  protected readonly form = controlSignals(this.credentials);

  readonly #usernameField = paymentFormField({ controlName: 'username', title: 'Логин', type: 'input' });
  readonly #passwordField = paymentFormField({
    controlName: 'password',
    title: 'Пароль',
    type: 'password',
    dynamicPassword: true,
  });
  readonly #confirmField = paymentFormField({
    controlName: 'confirm',
    title: 'Повторите пароль',
    type: 'password',
    dynamicPassword: true,
  });
  protected readonly formFields = [this.#usernameField, this.#passwordField, this.#confirmField];

  /** An earlier request had no answer, and the bank may have acted on it. */
  #doubtful = false;

  constructor() {
    const { username, password, confirm } = this.credentials.controls;
    username.valueChanges
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.#usernameField.error.set(username.hasError('letters') ? wrongLogin : undefined));
    password.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => {
      this.#showTip();
      confirm.updateValueAndValidity();
    });
    confirm.valueChanges
      .pipe(takeUntilDestroyed())
      .subscribe(() =>
        this.#confirmField.error.set(confirm.hasError('passwordsNotEqual') ? 'Пароли не совпадают' : undefined),
      );
  }

  ngOnInit(): void {
    if (!this.docId() || !this.clientUuid()) throw new Error('No docId or clientUuid provided');
    void this.#loadSettings();
  }

  readonly submit = oneAtATime(async () => {
    if (this.credentials.invalid) return;
    const { username, password } = this.credentials.getRawValue();
    try {
      await this.#here(
        this.#loader.during(
          this.#service.createCredentials(this.#registration(), username, password, this.#settings?.hashAlg),
        ),
      );
      await this.#outcome.tellChosen(username);
    } catch (error) {
      this.#doubtful = await this.#outcome.tellFailure(error, this.#doubtful, username);
    }
  });

  #registration(): { docId: string; clientUuid: string } {
    return { docId: this.docId(), clientUuid: this.clientUuid() };
  }

  readonly #loadSettings = oneAtATime(async () => {
    this.#settings = await this.#here(this.#service.getPasswordSettings(this.#registration()).catch(() => undefined));
    if (this.#settings) this.credentials.controls.password.updateValueAndValidity();
  });

  #check(password: string): PasswordComplexityCheck | undefined {
    return this.#settings && this.#service.checkPasswordComplexity(password, this.#settings.passwordComplexity);
  }

  /** Without the bank's rules no password is good enough: they are asked for again as the customer types. */
  #validatePassword(password: string): ValidationErrors | null {
    return this.#check(password)?.passed ? null : { weak: true };
  }

  #validateConfirm(confirm: string): ValidationErrors | null {
    const password = this.credentials?.controls.password.value;
    return !password || !confirm || password === confirm ? null : { passwordsNotEqual: true };
  }

  #showTip(): void {
    const check = this.#check(this.credentials.controls.password.value);
    if (!check) {
      void this.#loadSettings();
      return;
    }
    const lines = check.list.map(({ title, check: kept, value }) => `${kept ? '✔' : '⨯'} ${title} ${value}`);
    this.#passwordField.tip.set([check.level, '', ...lines].join('\n'));
  }
}
