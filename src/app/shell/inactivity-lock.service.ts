import { Injectable, Injector, inject } from '@angular/core';
import { AuthService } from '@app/core/auth/auth.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { closeAllOverlays } from '@app/core/navigation/overlays';
import { appState } from '@app/platform/app-state';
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

  #count = 0;
  #pauseTime?: number;

  setTimer(): void {
    // Between the return to the app and the lock nothing may slip past: a link, a push, a late answer.
    this.#navigation.watchLock(() => this.#pausedTooLong() && this.#auth.checkUserLogon());
    setInterval(() => this.#tick(), 1000);
    for (const event of activity) document.addEventListener(event, () => this.clearCounter(), { capture: true });
    appState.pause$.subscribe(() => (this.#pauseTime = Date.now()));
    appState.resume$.subscribe(() => {
      if (this.#pausedTooLong()) void this.reAuthenticate();
      this.#pauseTime = undefined;
      this.clearCounter();
    });
  }

  clearCounter(): void {
    this.#count = 0;
  }

  async reAuthenticate(): Promise<void> {
    void qrScanner.close();
    const page = this.#navigation.current();
    if (!this.#auth.checkUserLogon() || !page || page === 'pin') return;
    const release = this.#navigation.hold();
    try {
      this.#loader.enableLoader(false);
      void keyboard.hide();
      void this.#forgetLoanNotice();
      const [{ canEnterPin, useFingerprint }] = await Promise.all([this.#auth.canEnterPin(), closeAllOverlays()]);
      if (!canEnterPin) return;
      await this.#navigation.root('pin', { fingerprint: useFingerprint }, { force: true });
      this.#auth.setUserIsLoggedIn(false);
    } finally {
      release();
    }
  }

  #tick(): void {
    if (this.#pauseTime !== undefined) return;
    this.#count += 1;
    if (this.#count === this.timeout) void this.reAuthenticate();
  }

  #pausedTooLong(): boolean {
    return this.#pauseTime !== undefined && Date.now() - this.#pauseTime >= this.timeout * 1000;
  }

  async #forgetLoanNotice(): Promise<void> {
    const { RequestForCashLoanService } = await import('@app/new-products/request-for-cash-loan.service');
    this.#injector.get(RequestForCashLoanService).updateNotificationState(false);
  }
}
