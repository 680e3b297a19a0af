import { Injectable, Injector, inject } from '@angular/core';
import { Subject, firstValueFrom, map, merge } from 'rxjs';
import { customerLeft } from '@app/core/api/silent-errors';
import { AuthService } from '@app/core/auth/auth.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { closeAllOverlays } from '@app/core/navigation/overlays';
import { SettingsService } from '@app/core/storage/settings.service';
import { appState } from '@app/platform/app-state';
import { keyboard } from '@app/platform/keyboard';
import { isNativeBridgeAvailable } from '@app/platform/native';
import { qrScanner } from '@app/platform/qr-scanner';
import { screenReader } from '@app/platform/screen-reader';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { now, timeSince } from './moment';

/** The end of a touch, also of one that scrolled, any key, text that he dictates, and what a screen reader taps for him. */
const activity = ['pointerup', 'touchend', 'keydown', 'beforeinput', 'click'];

/** Sends a customer who has left the phone alone back to the PIN page. */
@Injectable({ providedIn: 'root' })
export class InactivityLock {
  readonly #auth = inject(AuthService);
  readonly #injector = inject(Injector);
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #phoneSettings = inject(SettingsService);

  /** Seconds without a sign of the customer, or out of view, that the app stays open. */
  readonly timeout = 300;
  /**
   * Seconds that it stays open while his touches and keys may not reach the app: he writes in the chat's frame, is on a
   * page of others that lies over the app, or has a screen reader on.
   */
  readonly timeoutUnheard = 900;

  /** The phone was left alone: what has been typed to prove who he is must let nobody in any more. */
  readonly entryGivenUp$ = new Subject<void>();

  /** The last sign of the customer. */
  #heard = now();
  /** When he may last have been there: at that sign, or later, where the app doesn't hear him. */
  #present = this.#heard;
  #paused = false;
  #isReadAloud = false;

  setTimer(): void {
    // Between the return to the app and the lock nothing may slip past: a link, a push, a late answer.
    this.#navigation.watchLock(
      () => this.#isDue() && this.#auth.checkUserLogon(),
      () => !this.#auth.checkUserLogon(),
    );
    setInterval(() => {
      if (this.#paused) return;
      this.#check();
      if (this.#isUnheard() && !this.#waits()) this.#present = now();
    }, 1000);
    setInterval(() => void screenReader.isOn().then((isOn) => (this.#isReadAloud = isOn)), 60_000);
    for (const event of activity) document.addEventListener(event, () => this.#notice(), { capture: true });
    appState.pause$.subscribe(() => {
      this.#notice();
      this.#paused = true;
    });
    appState.resume$.subscribe(() => {
      this.#paused = false;
      this.#notice();
    });
    // He has tapped to get there, and on that page to come back.
    appState.underWebPage$.subscribe(() => this.#notice());
  }

  /**
   * Opens the PIN page as the only page, or the login page when there is no PIN to ask for. With `signedOut` the
   * biometric prompt doesn't start by itself, or it would let the customer straight back in.
   */
  async reAuthenticate(signedOut = false): Promise<void> {
    void qrScanner.close();
    const isSignedIn = this.#auth.checkUserLogon();
    this.entryGivenUp$.next();
    if (!isSignedIn && !this.#cameByPassword()) return;
    const release = this.#navigation.hold();
    try {
      this.#loader.enableLoader(false);
      void keyboard.hide();
      void this.#forgetLoanNotice();
      const [hasPin, useFingerprint] = await Promise.all([
        // A customer who has signed in by PIN has one. The secure store isn't asked, because it may be slow.
        isSignedIn || this.#hasChosenPin(),
        this.#phoneSettings.getSetting('enableFingerprint').catch(() => false),
        closeAllOverlays(),
      ]);
      const options = { force: true, ...(signedOut && ({ animated: true, animationDirection: 'back' } as const)) };
      if (hasPin) {
        const state = { fingerprint: !!useFingerprint, ...(signedOut && { stopFingerprintAuth: true }) };
        await this.#navigation.root('pin', state, options);
        this.#auth.userPassword$.next('');
        this.#auth.setUserIsLoggedIn(false);
      } else {
        await this.#auth.clearAuthInfo();
        await this.#navigation.root('login', undefined, options);
      }
    } finally {
      release();
    }
  }

  /** For an answer that lets somebody in: fails with `customerLeft` when the phone was left alone before it came. */
  async unlessGivenUp<T>(answer: Promise<T>): Promise<T> {
    const givenUp = this.entryGivenUp$.pipe(
      map(() => {
        throw customerLeft;
      }),
    );
    const result = await firstValueFrom(merge(answer, givenUp));
    // The app has just come back into view, and the answer is quicker than the lock.
    if (this.#isDue()) throw customerLeft;
    return result;
  }

  /**
   * Notes a touch or key. The lock is checked first, so that the touch that wakes the app too late can't put it off.
   */
  #notice(): void {
    this.#check();
    if (!this.#waits()) this.#heard = this.#present = now();
  }

  /** While the first page comes in, the lock waits for it. */
  #waits(): boolean {
    return this.#isDue() && this.#auth.checkUserLogon() && this.#navigation.current() === 'pin';
  }

  #check(): void {
    if (!this.#isDue() || this.#waits()) return;
    // Face recognition may unlock the app without a touch, so the time starts anew here.
    this.#heard = this.#present = now();
    void this.reAuthenticate();
  }

  #isDue(): boolean {
    return timeSince(this.#present) >= this.timeout || timeSince(this.#heard) >= this.timeoutUnheard;
  }

  /** Whether touches and keys may not reach the app. */
  #isUnheard(): boolean {
    return this.#isReadAloud || appState.underWebPage$.value || this.#writesInFrame();
  }

  /** On a phone the open keyboard tells that he writes: a frame keeps the focus also when nobody does. */
  #writesInFrame(): boolean {
    const writes = !isNativeBridgeAvailable() || !!document.querySelector('ion-app.keyboard-open');
    return writes && document.activeElement instanceof HTMLIFrameElement && this.#navigation.current() === 'chat';
  }

  /** The bank has taken his password, and he has yet to renew it or to choose a PIN. */
  #cameByPassword(): boolean {
    return !!this.#auth.userPassword$.value && ['expired', 'pin'].includes(this.#navigation.current());
  }

  /** Forgets the password first: somebody else may hold the phone by now, and must not choose a PIN with it. */
  async #hasChosenPin(): Promise<boolean> {
    this.#auth.userPassword$.next('');
    // A store that can't be read may hold a PIN: that must neither let anybody in nor be deleted.
    return (await this.#auth.canEnterPin().catch(() => ({ canEnterPin: true }))).canEnterPin;
  }

  async #forgetLoanNotice(): Promise<void> {
    const { RequestForCashLoanService } = await import('@app/new-products/request-for-cash-loan.service');
    this.#injector.get(RequestForCashLoanService).updateNotificationState(false);
  }
}
