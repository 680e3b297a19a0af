import { Component, ElementRef, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import type { ViewDidEnter } from '@ionic/angular/common';
import { ApiErrorsService } from '@app/core/api/api-errors.service';
import { ApiUrlService } from '@app/core/api/api-url.service';
import { ApiService } from '@app/core/api/api.service';
import type { ApiErrorBody, HttpAnswer } from '@app/core/api/api.types';
import { readChallenge } from '@app/core/api/digest-challenge';
import { DigestService, isFailedRequest } from '@app/core/api/digest.service';
import { isSilent } from '@app/core/api/silent-errors';
import { SslService } from '@app/core/api/ssl.service';
import { AuthService, notKept } from '@app/core/auth/auth.service';
import { controlSignals } from '@app/core/forms/control-signals';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { isTruthy } from '@app/core/utils/values';
import { pinnedHttp } from '@app/platform/pinned-http';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { FormInputComponent } from '@app/shared/components/form-input/form-input.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { oneAtATime } from '@app/core/loader/one-at-a-time';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { environment } from '@env';
import { CaptchaComponent, type CaptchaAnswer } from '../captcha/captcha.component';
import { InactivityLock } from '../inactivity-lock.service';
import type { LoginNavigationState } from '../sign-in.types';
import { CanopyComponent } from './canopy.component';
import { ConsentService } from './consent.service';
import { encodeLogin } from './login-protocol';
import { LogoComponent } from './logo.component';
import { SignInAlerts } from './sign-in-alerts.service';
import { SslToggleComponent } from './ssl-toggle.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    login: LoginNavigationState | undefined;
  }
}

/** Sign-in with login and password. */
@Component({
  selector: 'page-login',
  imports: [
    ButtonComponent,
    CanopyComponent,
    CaptchaComponent,
    FormInputComponent,
    LogoComponent,
    PageComponent,
    ReactiveFormsModule,
    SslToggleComponent,
    SvgIconComponent,
  ],
  templateUrl: './login.page.html',
  styleUrl: './login.page.css',
})
export class LoginPage implements ViewDidEnter {
  readonly #alerts = inject(SignInAlerts);
  readonly #api = inject(ApiService);
  readonly #apiErrors = inject(ApiErrorsService);
  readonly #apiUrl = inject(ApiUrlService);
  readonly #auth = inject(AuthService);
  readonly #digest = inject(DigestService);
  readonly #loader = inject(LoaderControlService);
  readonly #lock = inject(InactivityLock);
  readonly #navigation = inject(NavigationService);
  readonly #ssl = inject(SslService);
  readonly #here = untilLeft();

  protected readonly showSSLToggle = environment.sslPinningToggle;
  protected readonly prodMode = this.#apiUrl.prodMode;
  protected readonly captcha = viewChild(CaptchaComponent);
  protected readonly passwordField = viewChild.required<unknown, ElementRef<HTMLElement>>('password', {
    read: ElementRef,
  });

  readonly loginForm = new FormGroup({
    login: new FormControl(this.#navigation.state<'login'>()?.login ?? '', {
      nonNullable: true,
      validators: Validators.required,
    }),
    password: new FormControl('', { nonNullable: true, validators: Validators.required }),
  });
  protected readonly form = controlSignals(this.loginForm);

  /** Address of the picture while the bank wants its text with each attempt. */
  readonly captchaUrl = signal('');
  captchaAnswer?: string;
  /** The last attempt was refused with a captcha, which may belong to the cookies that came with it. */
  #keepsCookies = false;

  constructor() {
    void inject(ConsentService).ask();
    // The page may lie under others and be shown again to the next customer.
    this.#auth.clearInfo.pipe(takeUntilDestroyed()).subscribe(() => this.clearForm());
    this.#lock.entryGivenUp$.pipe(takeUntilDestroyed()).subscribe(() => this.loginForm.controls.password.setValue(''));
  }

  ionViewDidEnter(): void {
    if (this.showSSLToggle) void this.#ssl.setSslPinning('pinned');
    // Preloads the PIN page while the customer types. If that fails, the navigation fetches it.
    import('../pin/pin.page').catch(() => undefined);
  }

  /** `refreshing`: the attempt serves to get another captcha. */
  readonly login = oneAtATime(async (refreshing?: boolean) => {
    if (this.loginForm.invalid) return;
    const { login, password } = this.loginForm.getRawValue();
    try {
      const answer = await this.#here(this.#loader.during(this.#signIn(login, password)));
      await this.#loginSuccess(answer, login, password);
    } catch (error) {
      await this.#loginError(error, refreshing);
    }
  });

  /** From the login to the password, as long as there is none. */
  protected goOn(): void {
    if (this.loginForm.controls.password.value) void this.login();
    else this.passwordField().nativeElement.querySelector('input')?.focus();
  }

  updateCaptcha(): void {
    void this.login(true);
  }

  onCaptchaValue({ captchaAnswer }: CaptchaAnswer): void {
    this.captchaAnswer = captchaAnswer || undefined;
  }

  clearForm(): void {
    this.loginForm.setValue({ login: '', password: '' });
    this.captcha()?.answerField.setValue('');
  }

  register(): void {
    void this.#navigation.forward('registration');
  }

  goToApiUrlChangePage(): void {
    void this.#navigation.forward('other/url-change');
  }

  async #signIn(login: string, password: string): Promise<HttpAnswer> {
    const digest = this.#digest;
    digest.resetErrorResponse();
    digest.loginWithPass = true;
    digest.sessionData = crypto.randomUUID();
    void digest.setSessionData(digest.sessionData);
    if (!(await this.#ssl.checkSslCertificate())) throw undefined;
    // Whom the bank has let in is still known by his cookies, also when he has gone back here or never heard of it: it
    // might let in whoever comes next.
    if (!this.#keepsCookies) await pinnedHttp.clearCookies();
    this.#keepsCookies = false;

    const answer = await this.#lock.unlessGivenUp(
      this.#api.makeRequest(
        { method: 'get', uri: 'rest/personal/client_info', httpOptions: { observe: 'response' } },
        {
          userIdentifier: encodeLogin(login),
          userPassword: password,
          usePin: false,
          captcha: this.captchaUrl() ? this.captchaAnswer : undefined,
        },
      ),
    );
    // Without the login on the phone, the requests that follow would name no customer.
    if (!(await this.#auth.setPrimaryAuthorizationData(login, password))) throw notKept;
    return answer;
  }

  async #loginSuccess(answer: HttpAnswer, login: string, password: string): Promise<void> {
    if (isTruthy(answer.header('passwordexpired'))) {
      await this.#navigation.forward('expired', { login, oldPassword: password });
    } else {
      await this.#navigation.forward('pin', { mode: 'registration' });
    }
    this.loginForm.controls.password.setValue('');
    this.captchaUrl.set('');
  }

  async #loginError(error: unknown, refreshing?: boolean): Promise<void> {
    // The certificate was refused, and an alert has told the customer.
    if (!error) return;
    this.loginForm.controls.password.setValue('');
    if (!isFailedRequest(error)) return this.#connectionFailed(error);
    if (refreshing && readChallenge(error)) {
      this.#checkCaptcha(error, true);
    } else if (this.#alerts.showRefusal(error, this.#whatWasWrong(error.body))) {
      this.#checkCaptcha(error);
    } else {
      await this.#connectionFailed(error);
    }
  }

  async #connectionFailed(error: unknown): Promise<void> {
    await this.#apiErrors.errorHandler(error);
    if (!isSilent(error)) void this.#alerts.showConnectionFailure(error);
  }

  #whatWasWrong(body: ApiErrorBody | null): string {
    const captchaRefused = this.captchaUrl() && body?.errorText?.includes('Bad captcha');
    return captchaRefused ? 'Неверный код с картинки' : 'Неправильный логин или пароль';
  }

  /** Each refusal names the picture for the next attempt, or none. */
  #checkCaptcha(failure: HttpAnswer, refreshing = false): void {
    const path = readChallenge(failure)?.params['captcha'];
    this.captchaUrl.set(path ? this.#apiUrl.apiUrl + path : '');
    this.#keepsCookies = !!path;
    if (refreshing) this.captcha()?.answerField.setValue('');
    else if (path) this.clearForm();
  }
}
