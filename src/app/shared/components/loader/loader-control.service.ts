import { Injectable, inject } from '@angular/core';
import { LoadingController } from '@ionic/angular/loading-controller';
import { ToastController } from '@ionic/angular/toast-controller';
import { BehaviorSubject, Subject } from 'rxjs';

type LoadingOptions = NonNullable<Parameters<LoadingController['create']>[0]>;

const standard: LoadingOptions = { message: 'Пожалуйста, подождите...' };

/** On the app element while taps are refused, because the overlay is still on its way. */
const blocked = 'taps-blocked';

/** The one overlay that covers the app while a request runs. Switch-ons are not counted: the last call wins. */
@Injectable({ providedIn: 'root' })
export class LoaderControlService {
  readonly #overlays = inject(LoadingController);
  readonly #toasts = inject(ToastController);

  readonly loaderTimer = 60_000;
  /** A swipe from the left edge on iOS: as good as the phone's back key. */
  readonly iosSwipeBack$ = new Subject<void>();
  /** Fires once when every section of the current loading is done. */
  sectionsLoaded$?: Subject<true>;

  #wanted?: LoadingOptions;
  #overlay?: HTMLIonLoadingElement;
  #settled: Promise<void> = Promise.resolve();
  #guard?: ReturnType<typeof setTimeout>;
  #works = 0;
  #sections = new BehaviorSubject<ReadonlyMap<string, boolean>>(new Map());

  /** The overlay, once it is up; nothing while none is wanted. */
  get loader$(): Promise<HTMLIonLoadingElement | undefined> | undefined {
    return this.#wanted && this.#settled.then(() => this.#overlay);
  }

  enableLoader(on: boolean, options: LoadingOptions = standard, guard = false): void {
    if (on === !!this.#wanted) return;
    this.#wanted = on ? options : undefined;
    clearTimeout(this.#guard);
    if (on && guard) this.startLoaderTimer();
    // The overlay takes a moment to appear: a second tap must not get through before it.
    document.querySelector('ion-app')?.classList.toggle(blocked, on);
    this.#settled = this.#settled.then(() => this.#settle());
  }

  /** The loader for as long as the work takes, also when the screen that asked is gone. */
  async during<T>(work: Promise<T>): Promise<T> {
    this.#works += 1;
    this.enableLoader(true);
    try {
      return await work;
    } finally {
      this.#works -= 1;
      if (!this.#works) this.enableLoader(false);
    }
  }

  /** Makes room while the customer is asked something in the middle of the work. */
  async aside<T>(question: Promise<T>): Promise<T> {
    const options = this.#wanted;
    this.enableLoader(false);
    try {
      return await question;
    } finally {
      if (this.#works) this.enableLoader(true, options);
    }
  }

  startSectionsLoading(names: readonly string[]): void {
    this.enableLoader(true);
    const loaded = (this.sectionsLoaded$ = new Subject<true>());
    const sections = (this.#sections = new BehaviorSubject<ReadonlyMap<string, boolean>>(
      new Map(names.map((name) => [name, true])),
    ));
    const watch = sections.subscribe((table) => {
      if ([...table.values()].some((loading) => loading)) return;
      this.enableLoader(false);
      loaded.next(true);
      loaded.complete();
      queueMicrotask(() => watch.unsubscribe());
    });
  }

  finishSectionLoading(name: string): void {
    this.#sections.next(new Map([...this.#sections.value, [name, false]]));
  }

  async showToast(text = 'Ошибка сервера!', duration = 3000): Promise<void> {
    const toast = await this.#toasts.create({ message: text, duration, cssClass: 'toast-error' });
    await toast.present();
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

  async #settle(): Promise<void> {
    const wanted = this.#wanted;
    if (wanted && this.#overlay) {
      Object.assign(this.#overlay, wanted);
    } else if (wanted) {
      this.#overlay = await this.#overlays.create(wanted);
      await this.#overlay.present();
    } else {
      await this.#overlay?.dismiss();
      this.#overlay = undefined;
    }
    if (wanted === this.#wanted) document.querySelector('ion-app')?.classList.remove(blocked);
  }
}
