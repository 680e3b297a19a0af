import { Injectable, Injector, inject } from '@angular/core';
import { visiblePages } from '../navigation/covered';
import { blockTaps } from '../navigation/block-taps';
import { marked } from '../navigation/marks';
import { LoadingController } from '../navigation/overlay-controllers';
import { Subject } from 'rxjs';
import type { Toast } from '../navigation/toast';
import { AtWork } from './at-work';

type LoadingOptions = NonNullable<Parameters<LoadingController['create']>[0]>;

const standard: LoadingOptions = { message: 'Пожалуйста, подождите...' };

/**
 * Shorter work gets no card, which would only flash: the button that was tapped shows a spinner. Taps are blocked from
 * the start.
 */
const cardDelayMs = 1000;

/** The one overlay that covers the app while a request runs. Switch-ons are not counted: the last call wins. */
@Injectable({ providedIn: 'root' })
export class LoaderControlService {
  readonly #atWork = inject(AtWork);
  readonly #overlays = inject(LoadingController);
  readonly #injector = inject(Injector);

  readonly loaderTimer = 60_000;
  /** A swipe from the left edge on iOS: as good as the phone's back key. */
  readonly iosSwipeBack$ = new Subject<void>();

  #wanted?: LoadingOptions;
  #overlay?: HTMLIonLoadingElement;
  #unblock?: () => void;
  #settled: Promise<void> = Promise.resolve();
  #coming?: ReturnType<typeof setTimeout>;
  #guard?: ReturnType<typeof setTimeout>;
  /** The work that `during` keeps the overlay up for. Switching the overlay off forgets all of it. */
  #works = new Set<Promise<unknown>>();
  #questions = 0;

  constructor() {
    // The loader would cover the alert. It returns as the alert starts to close, when taps reach the page again.
    document.addEventListener('ionAlertWillPresent', ({ target }) => {
      void this.#aside((target as HTMLIonAlertElement).onWillDismiss());
    });
  }

  /**
   * The overlay, once it is up; nothing while none is wanted.
   * @spare
   */
  get loader$(): Promise<HTMLIonLoadingElement | undefined> | undefined {
    return this.#wanted && this.#settled.then(() => this.#overlay);
  }

  /** With `guard` an overlay that nobody switches off goes by itself after a minute. */
  enableLoader(on: boolean, options: LoadingOptions = standard, guard = false): void {
    if (!on) this.#works = new Set();
    if (on === !!this.#wanted) return;
    this.#wanted = on ? options : undefined;
    if (on) this.#atWork.begin();
    clearTimeout(this.#guard);
    if (guard) this.startLoaderTimer();
    this.#update();
  }

  /** Shows the loader for as long as the work takes, also when the screen that asked is gone. */
  async during<T>(work: Promise<T>): Promise<T> {
    const works = this.#works.add(work);
    this.enableLoader(true);
    try {
      return await work;
    } finally {
      works.delete(work);
      if (works === this.#works && !works.size) this.enableLoader(false);
    }
  }

  /** Hides the loader while the customer is asked something in the middle of the work. */
  async #aside(question: Promise<unknown>): Promise<void> {
    this.#questions += 1;
    this.#update();
    try {
      await question;
    } finally {
      this.#questions -= 1;
      this.#update();
    }
  }

  /** With a text in `button`, for instance "Закрыть", the customer can close it himself. */
  async showToast(
    text = 'Ошибка сервера!',
    duration = 3000,
    kind: Toast['kind'] = 'error',
    button?: string,
  ): Promise<void> {
    const { presentToast } = await import('../navigation/toast');
    await presentToast(this.#injector, { text, duration, kind, button });
  }

  /** Hides the overlay that is up now when nobody did within a minute. */
  startLoaderTimer(): void {
    clearTimeout(this.#guard);
    this.#guard = setTimeout(() => {
      if (!this.#wanted) return;
      this.enableLoader(false);
      void this.showToast();
    }, this.loaderTimer);
  }

  #update(): void {
    const visible = !!this.#visible();
    this.#block(visible);
    // At once: Ionic takes some frames to close it, and what the customer waited for is there.
    if (this.#overlay) this.#overlay.style.visibility = visible ? '' : 'hidden';
    this.#queue(() => this.#settle());
  }

  #block(on: boolean): void {
    if (on) this.#unblock ??= blockTaps(document.querySelector('ion-app'));
    else {
      this.#unblock?.();
      this.#unblock = undefined;
    }
  }

  #visible(): LoadingOptions | undefined {
    return this.#questions ? undefined : this.#wanted;
  }

  #queue(step: () => Promise<void>): void {
    this.#settled = this.#settled.then(step).catch((error: unknown) => console.error(error));
  }

  async #settle(): Promise<void> {
    // To the customer, work that follows at once is the same work: a card in view stays, and the wait for one goes on.
    await new Promise((resolve) => setTimeout(resolve));
    if (!this.#wanted) this.#atWork.end();
    const visible = this.#visible();
    if (!visible) {
      clearTimeout(this.#coming);
      this.#coming = undefined;
      await this.#overlay?.dismiss();
      this.#overlay = undefined;
    } else if (this.#overlay) {
      Object.assign(this.#overlay, visible);
    } else {
      this.#coming ??= setTimeout(() => this.#queue(() => this.#show()), cardDelayMs);
    }
  }

  async #show(): Promise<void> {
    this.#coming = undefined;
    const visible = this.#visible();
    if (!visible || this.#overlay) return;
    // Grey shapes already say that the page is loading. What follows them may need the card.
    if (document.querySelector(`${visiblePages} ${marked('loading')}`)) return this.#settle();
    // Without Ionic's movement, which would have to end before the card can go.
    const overlay = await this.#overlays.create({ ...visible, animated: false });
    // The work may have ended while the overlay was being made.
    if (!this.#visible()) return overlay.remove();
    await (this.#overlay = overlay).present();
  }
}
