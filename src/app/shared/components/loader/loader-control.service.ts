import { Injectable, Injector, inject } from '@angular/core';
import { LoadingController } from '@app/core/navigation/overlay-controllers';
import { Subject } from 'rxjs';
import type { Toast } from '@app/core/navigation/toast';

type LoadingOptions = NonNullable<Parameters<LoadingController['create']>[0]>;

const standard: LoadingOptions = { message: 'Пожалуйста, подождите...' };

/** The one overlay that covers the app while a request runs. Switch-ons are not counted: the last call wins. */
@Injectable({ providedIn: 'root' })
export class LoaderControlService {
  readonly #overlays = inject(LoadingController);
  readonly #injector = inject(Injector);

  readonly loaderTimer = 60_000;
  /** A swipe from the left edge on iOS: as good as the phone's back key. */
  readonly iosSwipeBack$ = new Subject<void>();

  #wanted?: LoadingOptions;
  #overlay?: HTMLIonLoadingElement;
  #settled: Promise<void> = Promise.resolve();
  #guard?: ReturnType<typeof setTimeout>;
  /** The work that `during` keeps the overlay up for. Switching the overlay off forgets all of it. */
  #works = new Set<Promise<unknown>>();
  #questions = 0;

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
  async aside<T>(question: Promise<T>): Promise<T> {
    this.#questions += 1;
    this.#update();
    try {
      return await question;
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
    const { presentToast } = await import('@app/core/navigation/toast');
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
    // The overlay takes a moment to appear: a second tap must not get through before it.
    blockTaps(!!this.#visible());
    this.#settled = this.#settled.then(() => this.#settle()).catch((error: unknown) => console.error(error));
  }

  #visible(): LoadingOptions | undefined {
    return this.#questions ? undefined : this.#wanted;
  }

  async #settle(): Promise<void> {
    // Quick work gets no overlay, which would only flash. An overlay that is up stays for work that follows at once.
    await new Promise((resolve) => setTimeout(resolve, this.#overlay ? 0 : 100));
    const visible = this.#visible();
    if (visible && this.#overlay) {
      Object.assign(this.#overlay, visible);
    } else if (visible) {
      const overlay = await this.#overlays.create(visible);
      // The work may have ended while the overlay was being made.
      if (this.#visible()) await (this.#overlay = overlay).present();
      else overlay.remove();
    } else {
      await this.#overlay?.dismiss();
      this.#overlay = undefined;
    }
    if (visible === this.#visible()) blockTaps(false);
  }
}

const blockTaps = (on: boolean): void => {
  document.querySelector('ion-app')?.classList.toggle('taps-blocked', on);
};
