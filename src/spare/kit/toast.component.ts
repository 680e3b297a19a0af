/*
 * Shows one message and counts its time down. An interval raises a counter signal, from which the
 * width of the progress bar is computed. Pausing clears the interval but not the counter, so the
 * countdown goes on from where it stopped. The last tick or the button emits `closed`, and the
 * owner does the removing.
 */
import { Component, computed, DestroyRef, inject, input, type OnInit, output, signal } from '@angular/core';
import { okCyrillic } from '@app/core/utils/button-texts';
import { SafeHtmlDirective } from '@app/shared/pipes/safe-html.directive';
import { translate, TranslatePipe } from './translate';

export interface ToastButton {
  readonly action: () => void;
}

export interface Toast {
  readonly id: string;
  readonly type: 'error' | 'warning' | 'success' | 'info';
  readonly title?: string;
  readonly message: string | { readonly text: string };
  readonly button?: ToastButton;
}

const toastMs = 5000;
const stepMs = 50;
/**
 * 5000 / 50 = 100 ticks, so each one takes one percent off the bar.
 */
const steps = toastMs / stepMs;

/** A toast that closes after a countdown. Hovering pauses the countdown, and so does a tap until the next tap. */
@Component({
  selector: 'app-toast',
  imports: [SafeHtmlDirective, TranslatePipe],
  template: `
    @if (toast().title; as title) {
      <strong>{{ title | translate }}</strong>
    }
    <div [appSafeHtml]="markup()"></div>
    @if (toast().button) {
      <button type="button">{{ ok }}</button>
    }
    <span class="progress" [style.width]="currentProgress()"></span>
  `,
  styleUrl: './toast.component.css',
  host: {
    role: 'alert',
    '[class]': 'toast().type',
    '(click)': 'freezeOrResumeByClick($event)',
    '(pointerenter)': 'freeze()',
    '(pointerleave)': 'resume()',
  },
})
export class ToastComponent implements OnInit {
  readonly toast = input.required<Toast>();
  readonly closed = output();

  readonly #currentTimer = signal(0);
  /**
   * Keeps `resume` from restarting the countdown when the pointer leaves a toast that a tap has
   * paused.
   */
  #freezeByClick = false;
  /**
   * Undefined while paused; `resume` relies on that to avoid starting a second interval.
   */
  #countdown: ReturnType<typeof setInterval> | undefined;

  protected readonly ok = okCyrillic;
  /**
   * After 25 ticks the bar is at 75%. The lower bound is for tick 101, which would give -1%.
   */
  protected readonly currentProgress = computed(() => `${Math.max(0, 100 - (100 * this.#currentTimer()) / steps)}%`);
  protected readonly markup = computed(() => {
    const { message } = this.toast();
    // Translation comes first, since a key must match whole. A "\r\n" counts as one line end, not
    // two.
    return translate(typeof message === 'string' ? message : message.text).replace(/\r\n?|\n/g, '<br><br>');
  });

  constructor() {
    inject(DestroyRef).onDestroy(() => this.freeze());
  }

  ngOnInit(): void {
    this.#closeByTimer();
  }

  protected freeze(): void {
    clearInterval(this.#countdown);
    this.#countdown = undefined;
  }

  protected resume(): void {
    if (!this.#freezeByClick && this.#countdown === undefined) this.#closeByTimer();
  }

  protected freezeOrResumeByClick({ target }: Event): void {
    // The button answers and closes; returning here keeps its click from also toggling the pause.
    if ((target as Element).closest('button')) {
      this.toast().button?.action();
      this.closed.emit();
      return;
    }
    // Must change before the calls below, because `resume` reads it.
    this.#freezeByClick = !this.#freezeByClick;
    if (this.#freezeByClick) this.freeze();
    else this.resume();
  }

  #closeByTimer(): void {
    const tick = (): void => {
      this.#currentTimer.update((counted) => counted + 1);
      // The first tick comes at once, so an undisturbed toast reaches tick 101 after 100 × 50 =
      // 5000 ms.
      if (this.#currentTimer() <= steps) return;
      this.freeze();
      this.closed.emit();
    };
    this.#countdown = setInterval(tick, stepMs);
    tick();
  }
}
