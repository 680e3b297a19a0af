import { Injectable, Injector, inject } from '@angular/core';
import { AuthService } from '@app/core/auth/auth.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { closeAllOverlays } from '@app/core/navigation/overlays';
import { appState } from '@app/platform/app-state';
import { clipboard } from '@app/platform/clipboard';
import { keyboard } from '@app/platform/keyboard';
import { qrScanner } from '@app/platform/qr-scanner';
import { LoaderControlService } from '@app/shared/components/loader/loader-control.service';

/** The end of a touch, also of one that scrolled, and any key. */
const activity = ['pointerup', 'touchend', 'keydown'];

/** Sends a customer who has left the phone alone back to the PIN page. */
@Injectable({ providedIn: 'root' })
export class InactivityLock {
  readonly #auth = inject(AuthService);
  readonly #injector = inject(Injector);
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);

  /** Seconds without a touch, or out of view, that the app stays open. */
  readonly timeout = 300;

  #quietSince = Date.now();
  #paused = false;

  setTimer(): void {
    // Between the return to the app and the lock nothing may slip past: a link, a push, a late answer.
    this.#navigation.watchLock(
      () => this.#isDue() && this.#auth.checkUserLogon(),
      () => !this.#auth.checkUserLogon(),
    );
    // By the clock, not by counting: a sleeping phone does not count.
    setInterval(() => {
      if (!this.#paused) this.#check();
    }, 1000);
    for (const event of activity) document.addEventListener(event, () => this.#notice(), { capture: true });
    appState.pause$.subscribe(() => {
      this.#notice();
      this.#paused = true;
    });
    appState.resume$.subscribe(() => {
      this.#paused = false;
      this.#notice();
    });
  }

  /**
   * Opens the PIN page as the only page. With `signedOut` the biometric prompt doesn't start by itself, or it would let
   * the customer straight back in. False when there is no PIN to ask for.
   */
  async reAuthenticate(signedOut = false): Promise<boolean> {
    void qrScanner.close();
    const page = this.#navigation.current();
    if (!this.#auth.checkUserLogon() || !page || page === 'pin') return true;
    const release = this.#navigation.hold();
    try {
      this.#loader.enableLoader(false);
      void keyboard.hide();
      void clipboard.forgetSecret();
      void this.#forgetLoanNotice();
      const [{ canEnterPin, useFingerprint }] = await Promise.all([this.#auth.canEnterPin(), closeAllOverlays()]);
      if (!canEnterPin) return false;
      const state = { fingerprint: useFingerprint, ...(signedOut && { stopFingerprintAuth: true }) };
      const options = signedOut && ({ animated: true, animationDirection: 'back' } as const);
      await this.#navigation.root('pin', state, { force: true, ...options });
      this.#auth.userPassword$.next('');
      this.#auth.setUserIsLoggedIn(false);
      return true;
    } finally {
      release();
    }
  }

  /**
   * Notes a touch or key. The lock is checked first, so that the touch that wakes the app too late can't put it off.
   */
  #notice(): void {
    this.#check();
    this.#quietSince = Date.now();
  }

  #check(): void {
    if (!this.#isDue()) return;
    // When there is no PIN to ask for, this keeps the lock from firing again until the next touch.
    this.#quietSince = Infinity;
    void this.reAuthenticate().finally(() => {
      // Face recognition may unlock the app without a touch, so the timer restarts here.
      if (!this.#auth.checkUserLogon()) this.#quietSince = Date.now();
    });
  }

  #isDue(): boolean {
    return Date.now() - this.#quietSince >= this.timeout * 1000;
  }

  async #forgetLoanNotice(): Promise<void> {
    const { RequestForCashLoanService } = await import('@app/new-products/request-for-cash-loan.service');
    this.#injector.get(RequestForCashLoanService).updateNotificationState(false);
  }
}
