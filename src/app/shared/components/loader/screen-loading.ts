import { inject, signal } from '@angular/core';
import { untilLeft } from '@app/core/navigation/until-left';
import { AlertsService } from '../alerts/alerts.service';
import { LoaderControlService } from './loader-control.service';

export type LoadingState = 'loading' | 'ready' | 'failed';

/** What a screen asks the bank before it can show its form. One for each screen, made with it. */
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

  /** Whether a part of the screen is there, or may still come: the frame behind it doesn't jump. */
  mayShow(part: boolean): boolean {
    return this.state() === 'loading' || (this.state() === 'ready' && part);
  }

  /** `show` gets the answer, and no late one of a customer who has gone. */
  async run<T>(ask: () => Promise<T>, show: (answer: T) => unknown): Promise<void> {
    this.state.set('loading');
    try {
      show(await this.#here(this.#loader.during(ask())));
      this.state.set('ready');
    } catch (error) {
      this.state.set('failed');
      await this.#alerts.showFailure(error, this.#button);
    }
  }
}
