import { computed, inject, signal } from '@angular/core';
import { untilLeft } from '../navigation/until-left';
import { AlertsService } from '../alerts/alerts.service';
import { LoaderControlService } from './loader-control.service';

export type LoadingState = 'loading' | 'ready' | 'failed';

interface LoadingOptions {
  /** A failure is told as a notice with that button, as by `showFailure`. */
  readonly button?: string;
  /** Off: the page shows by itself that it loads, and stays free for taps. */
  readonly loader?: boolean;
  /** Off: the page shows by itself that it could not load. */
  readonly alert?: boolean;
}

/** For a page that shows by itself how its loading goes. */
export const withoutOverlays: LoadingOptions = { loader: false, alert: false };

/** Loads what a screen needs from the bank before it can show its form. Each screen creates its own. */
export class ScreenLoading {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #options: LoadingOptions;

  readonly state = signal<LoadingState>('loading');
  readonly failed = computed(() => this.state() === 'failed');

  constructor(options: LoadingOptions = {}) {
    this.#options = options;
  }

  /**
   * Whether a part of the screen is shown or may still come, so that the page's background doesn't jump after loading.
   */
  mayShow(part: boolean): boolean {
    return this.state() === 'loading' || (this.state() === 'ready' && part);
  }

  /**
   * Passes the answer of `ask` to `show`, unless the customer has left the screen by then. `show` answers false when
   * there is no form to show, and the customer has been told why.
   */
  async run<T>(ask: () => Promise<T>, show: (answer: T) => unknown): Promise<void> {
    const { alert = true, button, loader = true } = this.#options;
    this.state.set('loading');
    try {
      const shown = show(await this.#here(loader ? this.#loader.during(ask()) : ask()));
      if (shown !== false) this.state.set('ready');
    } catch (error) {
      this.state.set('failed');
      if (alert) await this.#alerts.showFailure(error, button);
    }
  }
}
