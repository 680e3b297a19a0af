import {
  Component,
  DestroyRef,
  Injector,
  type OnInit,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { filter, firstValueFrom } from 'rxjs';
import { isFailedRequest } from '@app/core/api/digest.service';
import { confirmCancel, deviceIsNotRegistered, isSilent } from '@app/core/api/silent-errors';
import { AppHelper } from '@app/core/app/app-helper.service';
import { AuthService } from '@app/core/auth/auth.service';
import type { FingerprintAvailability } from '@app/core/auth/auth.types';
import { FingerprintService } from '@app/core/auth/fingerprint.service';
import type { ClientInfo } from '@app/core/customer/user-data.types';
import { mustBeSeen } from '@app/core/navigation/interruptions';
import { NavigationService, type RootOptions } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillic, okCyrillicSmall, okLatin } from '@app/core/utils/button-texts';
import { failureText } from '@app/core/utils/errors';
import { SharedAnswer } from '@app/core/utils/shared-answer';
import { BaseDocumentComponent } from '@app/documents/shared/base-document.component';
import { AvatarBlockComponent } from '@app/other/shared/avatar-block.component';
import { network } from '@app/platform/network';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { PinDotsComponent } from '@app/shared/components/pin-keyboard/pin-dots.component';
import { PinKeyboardComponent } from '@app/shared/components/pin-keyboard/pin-keyboard.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { environment } from '@env';
import { CanopyComponent } from '../login/canopy.component';
import { OutdatedVersion } from '../deprecated/outdated-version.service';
import { InactivityLock } from '../inactivity-lock.service';
import { SignInAlerts, isWrongSecret } from '../login/sign-in-alerts.service';
import { SslToggleComponent } from '../login/ssl-toggle.component';
import type { PinMode } from '../sign-in.types';
import { FingerprintSettingComponent } from './fingerprint-setting.component';
import { PinRegistration } from './pin-registration.service';
import { PinSignIn } from './pin-sign-in.service';
import { PinService } from './pin.service';
import type { StartOfWork } from './start-of-work.service';

const titles: Record<PinMode, string> = {
  registration: 'Задайте код доступа',
  reRegistration: 'Задайте новый код доступа',
  auth: 'Введите код доступа',
  authAfterResume: 'Введите код доступа',
};

const offerTitles = {
  touch: 'Вход по Touch ID',
  face: 'Вход по Face ID',
  biometric: 'Вход по отпечатку',
};

const wrongPin = 'Неправильный ПИН-код';

const usualLength = 4;

const backwards: RootOptions = { animated: true, animationDirection: 'back' };

const otherFingers = {
  header: 'Внимание!',
  subHeader: 'Используемый отпечаток был изменён или удалён. Выполните вход с помощью кода доступа',
};

/** What is left to do when a request has ended and the loader has gone. */
type Next = () => unknown;

/** Entry of the PIN: signs in with it, registers it after a password, changes it or asks for it in a window. */
@Component({
  selector: 'app-pin',
  imports: [
    AvatarBlockComponent,
    CanopyComponent,
    FingerprintSettingComponent,
    PinDotsComponent,
    PinKeyboardComponent,
    SslToggleComponent,
    SvgIconComponent,
  ],
  templateUrl: './pin.component.html',
  styleUrl: './pin.component.css',
  host: { '(document:ionAlertWillPresent)': 'dropDigits()' },
})
export class PinComponent extends BaseDocumentComponent implements OnInit {
  readonly #alerts = inject(SignInAlerts);
  readonly #appAlerts = inject(AlertsService);
  readonly #appHelper = inject(AppHelper);
  readonly #auth = inject(AuthService);
  readonly #destroyRef = inject(DestroyRef);
  readonly #finger = inject(FingerprintService);
  readonly #injector = inject(Injector);
  readonly #loader = inject(LoaderControlService);
  readonly #lock = inject(InactivityLock);
  readonly #modalController = inject(ModalController);
  readonly #navigation = inject(NavigationService);
  readonly #pins = inject(PinService);
  readonly #registration = inject(PinRegistration);
  readonly #signIn = inject(PinSignIn);
  readonly #version = inject(OutdatedVersion);
  readonly #here = untilLeft();
  readonly #state = this.#navigation.state<'pin'>();

  /** Set when the component is opened in a modal window. */
  readonly mode = input<PinMode | undefined>(undefined);
  readonly currentMode = linkedSignal<PinMode>(() => this.mode() ?? this.#state?.mode ?? 'auth');

  readonly title = signal('');
  readonly pin = signal<readonly number[]>([]);
  /** One element for each digit that is asked for; empty until their number is known. */
  readonly requiredPin = signal<readonly unknown[]>([]);

  protected readonly showSSLToggle = environment.sslPinningToggle;
  protected readonly fingerprint = signal(!!this.#state?.fingerprint);
  protected readonly fingerprintType = signal<FingerprintAvailability['type']>(undefined);
  protected readonly fingerprintIsAvailable = computed(() => !!this.fingerprintType());
  /** Biometric sign-in is offered in place of the keypad. */
  protected readonly fingerprintSettingStep = signal(false);
  protected readonly animate = signal(false);

  registrationStep = 1;
  #firstEntry = '';
  /** Biometric sign-in has gone off by itself: the customer is asked again, once he has typed his PIN. */
  #reActivateFingerprint = false;
  /** The PIN under way is the one that the finger opens: if the bank refuses it, it must not be tried again. */
  #pinIsKept = false;
  /** The number of operations under way: keys and buttons do nothing meanwhile. */
  #busy = 0;
  /** Imported lazily, while the customer types: it brings half of the app's services with it. */
  readonly #startOfWork = new SharedAnswer(async () => {
    const { StartOfWork } = await import('./start-of-work.service');
    return this.#injector.get(StartOfWork);
  });
  /** What a quick customer has typed before the page knew how long his PIN is. */
  readonly #early: number[] = [];

  constructor() {
    super();
    this.#lock.entryGivenUp$.pipe(takeUntilDestroyed()).subscribe(() => {
      if (this.pin().length) this.setStep(1);
    });
    // In a window: a link would close it while the PIN is being changed.
    mustBeSeen(() => this.#busy > 0);
  }

  ngOnInit(): void {
    this.setPageCanLeave(this.currentMode() !== 'registration');
    this.setStep(1);
    void this.#open();
  }

  addSymbol(digit: number): void {
    const length = this.requiredPin().length;
    if (!length && !this.#registers()) this.#early.push(digit);
    if (this.#busy || this.pin().length >= length) return;
    // From the window he may go back into the session that goes on below it.
    if (this.currentMode() === 'auth') void this.#signIn.begin();
    this.pin.update((pin) => [...pin, digit]);
    if (this.pin().length < length) return;
    if (this.#registers()) this.setStep(this.registrationStep + 1);
    else if (this.#reActivateFingerprint && this.fingerprintIsAvailable()) this.#offerFingerprint();
    else void this.login();
  }

  eraseSymbol(): void {
    this.#early.pop();
    if (!this.#busy) this.pin.update((pin) => pin.slice(0, -1));
  }

  /** What came just before an alert must not join the PIN that he enters after it. A whole PIN is still needed. */
  protected dropDigits(): void {
    this.#early.length = 0;
    if (this.pin().length < this.requiredPin().length) this.pin.set([]);
  }

  setStep(step: number): void {
    this.registrationStep = step;
    const entry = this.pin().join('');
    if (step === 3) {
      if (entry === this.#firstEntry) void this.#run(this.#register(entry));
      else this.#startAgain({ header: 'ПИН-коды не совпадают', subHeader: 'Попробуйте снова' }, okCyrillic);
    } else if (step === 2 && this.#pins.checkSimplePin(entry)) {
      this.#startAgain({ header: 'Простой ПИН-код', subHeader: 'Вы ввели слишком простой ПИН-код' }, okCyrillic);
    } else {
      this.#firstEntry = step === 2 ? entry : '';
      this.title.set(step === 2 ? 'Подтвердите введенный код' : titles[this.currentMode()]);
      this.pin.set([]);
      this.#pinIsKept = false;
      this.#closeOffer();
      this.animate.set(true);
    }
  }

  /** Signs in with what has been entered. */
  async login(): Promise<void> {
    await this.#run(this.#enter(this.pin().join('')));
  }

  async fingerprintAuth(): Promise<void> {
    if (this.#busy) return;
    this.pin.set([]);
    const { pin, failed } = await this.#alone(this.#finger.readPin());
    if (pin) {
      this.pin.set([...pin].map(Number));
      this.#pinIsKept = true;
      await this.login();
    } else if (failed !== 'refused') {
      await this.#turnFingerprintOff();
      if (failed === 'changed') await this.#alerts.show(otherFingers, okLatin);
      else await this.#alerts.show({ header: 'Ошибка', subHeader: 'ПИН-код не найден' });
    }
  }

  /** The answer to the offer of biometric sign-in. Either way the sign-in goes on. */
  async setFingerprint(enable: boolean): Promise<void> {
    if (this.#busy) return;
    const on = await this.#alone(this.#switchFingerprint(enable));
    this.fingerprint.set(on);
    this.#pinIsKept = on;
    this.#reActivateFingerprint &&= enable && !on;
    await this.login();
  }

  async logout(): Promise<void> {
    try {
      await this.#alone(this.#loader.during(this.#auth.forgetPin()));
      await this.#signOut(backwards);
    } catch (error) {
      await this.#alerts.show({ header: 'Ошибка', subHeader: failureText(error) });
    }
  }

  protected closeWindow(role?: string): void {
    void this.#modalController.dismiss(undefined, role);
  }

  async #open(): Promise<void> {
    // Listened to before the question, so that a change between the two is not missed.
    const back = firstValueFrom(network.changes$.pipe(filter(Boolean), takeUntilDestroyed(this.#destroyRef)), {
      defaultValue: false,
    });
    if (!(await this.#here(network.isOnline()))) {
      // The lock has closed every alert, also the one about the network. In a modal window the alert can be dismissed.
      void this.#appHelper.showDisconnectedAlert(!this.mode());
      await this.#here(back);
      // In a window he can close the alert and type on, without seeing it.
      this.#early.length = 0;
    }
    // Not awaited: the page for outdated versions takes the place of whatever is open by then.
    void this.#version.check();
    if (this.currentMode() === 'auth') {
      void this.#signIn.begin();
      void this.#prepareFingerprint();
    }
    await this.#askForPin();
  }

  async #askForPin(): Promise<void> {
    try {
      const length = await this.#here(this.#getPinLength());
      this.requiredPin.set(Array.from({ length }));
      for (const digit of this.#early.splice(0)) this.addSymbol(digit);
      if (this.currentMode() !== 'reRegistration')
        this.#startOfWork.get().then(
          (start) => start.prepare(),
          () => undefined,
        );
      if (environment.testPin && !environment.production) void this.#autoPinAuth();
    } catch (error) {
      if (!isSilent(error)) await this.#here(this.#alerts.show({ header: 'Ошибка', subHeader: failureText(error) }));
      if (this.#registers()) await this.#giveUp();
      // The phone could not read its store. From the login page the customer would only come back here.
      else await this.#askForPin();
    }
  }

  async #getPinLength(): Promise<number> {
    if (!this.#registers()) return (await this.#auth.getPinLength()) ?? usualLength;
    return this.#loader.during(this.#registration.getLength());
  }

  async #prepareFingerprint(): Promise<void> {
    const { type } = await this.#here(this.#auth.fingerprintIsAvailable());
    this.fingerprintType.set(type);
    if (type && this.fingerprint() && !this.#state?.stopFingerprintAuth) await this.fingerprintAuth();
  }

  /** Types the PIN that a testers' build names; twice when a new PIN is being registered. */
  async #autoPinAuth(): Promise<void> {
    if (this.#state?.stopFingerprintAuth || this.currentMode() === 'reRegistration') return;
    const pause = (ms: number) => this.#here(new Promise((resolve) => setTimeout(resolve, ms)));
    await pause(2000);
    for (const digit of environment.testPin.repeat(this.#registers() ? 2 : 1)) {
      this.addSymbol(Number(digit));
      await pause(300);
    }
  }

  #registers(): boolean {
    return this.currentMode() === 'registration' || this.currentMode() === 'reRegistration';
  }

  #startAgain(alert: { header: string; subHeader?: string }, button?: string): void {
    this.setStep(1);
    void this.#alerts.show(alert, button);
  }

  /** Whether it is on now: the customer may have given up, or the phone may not keep the PIN. */
  async #switchFingerprint(enable: boolean): Promise<boolean> {
    const on = enable && (await this.#auth.setEnableFingerprint(true, this.pin().join('')).catch(() => false));
    if (!on) await this.#auth.setEnableFingerprint(false);
    return on;
  }

  async #turnFingerprintOff(): Promise<void> {
    this.fingerprint.set(false);
    this.#reActivateFingerprint = true;
    await this.#auth.setEnableFingerprint(false);
  }

  #offerFingerprint(): void {
    this.title.set(offerTitles[this.fingerprintType() ?? 'biometric']);
    this.fingerprintSettingStep.set(true);
    this.animate.set(true);
    this.setPageCanLeave(false);
  }

  #closeOffer(): void {
    if (!this.fingerprintSettingStep()) return;
    this.fingerprintSettingStep.set(false);
    this.setPageCanLeave(this.currentMode() !== 'registration');
  }

  async #run(work: Promise<Next>): Promise<void> {
    const next = await this.#alone(this.#loader.during(work));
    await next();
  }

  async #alone<T>(work: Promise<T>): Promise<T> {
    this.#busy++;
    try {
      return await this.#here(work);
    } finally {
      this.#busy--;
    }
  }

  /** The keys stay disabled: nobody is left to sign in, and the page is about to go. */
  async #signOut(options: RootOptions): Promise<void> {
    this.#busy++;
    await this.#auth.clearAuthInfo(true, true);
    await this.#navigation.root('login', undefined, { ...options, force: true });
  }

  async #register(pin: string): Promise<Next> {
    try {
      if (this.currentMode() === 'reRegistration') {
        await this.#registration.change(pin);
        return () => this.closeWindow();
      }
      await this.#registration.register(pin);
      const { available, type } = await this.#auth.fingerprintIsAvailable();
      if (!available) return () => this.login();
      this.fingerprintType.set(type);
      return () => this.#offerFingerprint();
    } catch (error) {
      return () => this.#registrationFailed(error);
    }
  }

  async #registrationFailed(error: unknown): Promise<void> {
    this.setStep(1);
    if (isSilent(error)) {
      // The customer was signed out: this window must not stay over the login page.
      if (this.mode() && error !== confirmCancel) this.closeWindow();
    } else if (await this.#registration.showFailure(error)) {
      if (this.mode()) this.closeWindow();
      else await this.#signOut(backwards);
    }
  }

  async #enter(pin: string): Promise<Next> {
    let client: ClientInfo;
    try {
      client = await this.#signIn.signIn(pin);
    } catch (error) {
      return () => this.#loginError(error);
    }
    // Below the window the app goes on asking, and by the cookies of those answers the bank might take any PIN.
    if (this.mode() && pin !== (await this.#auth.getUserPassword())) return () => this.#lockOut();
    return this.loginSuccess(pin, client);
  }

  /** The bank has let the customer in: his first page opens, and his data arrive beside it. */
  async loginSuccess(pin: string, client: ClientInfo): Promise<Next> {
    try {
      const startOfWork = await this.#startOfWork.get();
      startOfWork.load(pin, client);
      return () => this.#goOn(startOfWork);
    } catch (error) {
      return () => this.#startFailed(error);
    }
  }

  async #goOn(startOfWork: StartOfWork): Promise<void> {
    if (this.currentMode() === 'authAfterResume') {
      this.closeWindow('return');
      await startOfWork.goOn();
    } else {
      await this.#alone(startOfWork.open());
      if (this.#navigation.current() !== 'pin') {
        // While this page leaves, a further tap would sign him in once more.
        this.#busy++;
        return;
      }
      // The app was out of view for so long that the PIN is due again.
      if (this.#navigation.locked()) {
        this.#auth.userPassword$.next('');
        this.#auth.setUserIsLoggedIn(false);
      }
      this.#askAgain();
    }
  }

  async #startFailed(error: unknown): Promise<void> {
    this.#askAgain();
    await this.#appAlerts.showFailure(error);
  }

  /** For the PIN that the bank has taken, also where it has only just been registered. */
  #askAgain(): void {
    if (this.currentMode() === 'registration') this.currentMode.set('auth');
    this.setPageCanLeave(true);
    this.setStep(1);
  }

  async #loginError(error: unknown): Promise<void> {
    const wasKept = this.#pinIsKept;
    this.setStep(1);
    const online = await network.isOnline();
    if (online && !this.mode()) this.#signIn.forgetSession();
    if (error === deviceIsNotRegistered) {
      await this.#attemptsExhausted();
      return;
    }
    if (!error || isSilent(error)) return;
    if (isFailedRequest(error)) {
      if (wasKept && isWrongSecret(error)) await this.#turnFingerprintOff();
      if (this.mode() && isWrongSecret(error)) return this.#lockOut();
      if (this.#alerts.showRefusal(error, wrongPin)) return;
    }
    if (!online) {
      await this.#alerts.showNoNetwork();
    } else {
      await this.#alerts.showConnectionFailure(error);
    }
  }

  /**
   * For a wrong PIN in a window. The app still knows the right one there, and its next request with that would make the
   * bank forget the wrong ones.
   */
  async #lockOut(): Promise<void> {
    await this.#lock.reAuthenticate(true);
    await this.#alerts.show({ header: 'Ошибка авторизации', subHeader: wrongPin });
  }

  async #attemptsExhausted(): Promise<void> {
    await this.#signOut({ keep: true });
    await this.#alerts.insist({
      header: 'Ошибка авторизации',
      subHeader: 'Вы исчерпали количество попыток ввода ПИН-кода',
      buttons: [okCyrillicSmall],
    });
  }

  /** A window closes and leaves the customer where he was. */
  async #giveUp(): Promise<void> {
    if (this.mode()) this.closeWindow();
    else await this.#navigation.root('login');
  }
}
