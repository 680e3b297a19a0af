import { computed, inject, signal } from '@angular/core';
import { untilLeft } from '../navigation/until-left';
import { AlertsService } from '../alerts/alerts.service';
import { LoaderControlService } from './loader-control.service';

type LoadingState = 'loading' | 'ready' | 'failed';

interface LoadingOptions<T> {
  /** Prepares the screen for the answer. False: there is no form to show, and the customer has been told why. */
  show?(answer: T): boolean | void;
  /** A failure is told as a notice with that button, as by `showFailure`. */
  readonly button?: string;
  /** Off: the page shows by itself that it loads, and stays free for taps. */
  readonly loader?: boolean;
  /** Off: the page shows by itself that it could not load. A function is asked at each failure. */
  readonly alert?: boolean | (() => boolean);
  /** Off: the page says when to `load()`, for instance at each entry. */
  readonly atOnce?: boolean;
}

/** For a page that shows by itself how its loading goes. */
export const withoutOverlays = { loader: false, alert: false } as const;

/** What a screen needs from the bank before it can show its form. Each screen creates its own. */
export class ScreenLoading<T = unknown> {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #ask: () => Promise<T>;
  readonly #options: LoadingOptions<T>;

  readonly state = signal<LoadingState>('loading');
  readonly failed = computed(() => this.state() === 'failed');
  /** The latest answer. It stays while the screen loads again, and when that fails. */
  readonly data = signal<T | undefined>(undefined);

  constructor(ask: () => Promise<T>, options: LoadingOptions<T> = {}) {
    this.#ask = ask;
    this.#options = options;
    // Once the screen is complete and has its inputs, but without waiting until it is drawn.
    if (options.atOnce !== false) void Promise.resolve().then(() => this.load());
  }

  /** Whether a failure is told by an alert. */
  raisesAlert(): boolean {
    const { alert = true } = this.#options;
    return typeof alert === 'function' ? alert() : alert;
  }

  /**
   * Whether a part of the screen is shown or may still come, so that the page's background doesn't jump after loading.
   */
  mayShow(part: boolean): boolean {
    return this.state() === 'loading' || (this.state() === 'ready' && part);
  }

  /** Asks the bank, also once more. The answer is dropped when the customer has left the screen by then. */
  async load(): Promise<void> {
    const { button, loader = true } = this.#options;
    this.state.set('loading');
    try {
      const answer = await this.#here(loader ? this.#loader.during(this.#ask()) : this.#ask());
      if (this.#options.show?.(answer) === false) return;
      this.data.set(answer);
      this.state.set('ready');
    } catch (error) {
      this.state.set('failed');
      if (this.raisesAlert()) await this.#alerts.showFailure(error, button);
    }
  }
}
