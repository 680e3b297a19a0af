import { inject, signal } from '@angular/core';
import { untilLeft } from '../navigation/until-left';
import { AlertsService } from '../alerts/alerts.service';
import { LoaderControlService } from './loader-control.service';

export type LoadingState = 'loading' | 'ready' | 'failed';

/** Loads what a screen needs from the bank before it can show its form. Each screen creates its own. */
export class ScreenLoading {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #button?: string;

  readonly state = signal<LoadingState>('loading');

  /** With a `button`, a failure is told as a notice with that button, as by `showFailure`. */
  constructor(button?: string) {
    this.#button = button;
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
    this.state.set('loading');
    try {
      const shown = show(await this.#here(this.#loader.during(ask())));
      if (shown !== false) this.state.set('ready');
    } catch (error) {
      this.state.set('failed');
      await this.#alerts.showFailure(error, this.#button);
    }
  }
}
