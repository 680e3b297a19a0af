import { DestroyRef, Directive, ElementRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonModalToken } from '@ionic/angular/common';
import { filter, fromEvent } from 'rxjs';
import { blockTaps } from '@app/core/navigation/block-taps';
import { alertIsOpen } from '@app/core/navigation/overlays';
import { onBackButton } from '@app/platform/back-button';
import { LoaderControlService } from '@app/core/loader/loader-control.service';

/** Ionic's own back-key handler, which would just close the window, has priority 100. */
const aboveIonic = 101;

/** The frame of the step editors: a sheet that fits above the keyboard, and its keys. */
@Directive({
  host: {
    // Ionic takes the focus from a line when something beside it is tapped.
    'no-blur': '',
    '[class.above-keyboard]': 'visible().height < whole - 100',
    '[style.--visible-top.px]': 'visible().top',
    '[style.--visible-height.px]': 'visible().height',
    '(mousedown)': 'keepFocus($event)',
    '(keydown.enter)': 'keyPress($event)',
    '(keydown.shift.enter)': 'keyPress($event)',
  },
})
export abstract class StepSheet<Result = never> {
  /** Ionic keeps the name "modal" for itself. */
  protected readonly overlay = inject<HTMLIonModalElement>(IonModalToken);

  readonly #destroyed = inject(DestroyRef);
  readonly #host = inject<ElementRef<Element>>(ElementRef).nativeElement;

  protected readonly whole = window.innerHeight;
  /** The part of the window that the keyboard leaves free. */
  protected readonly visible = signal({ top: 0, height: this.whole });

  /** The window takes a moment to go: a key pressed then must not empty what was just filled in. */
  protected readonly closing = signal(false);
  /** Neither an alert of the screen nor another window stands over the editor. */
  readonly #isInFront = (): boolean =>
    !alertIsOpen() && !this.overlay.matches(':has(~ ion-modal:not(.overlay-hidden))');

  constructor() {
    this.#destroyed.onDestroy(onBackButton(aboveIonic, (next) => (this.#isInFront() ? this.back() : next())));
    inject(LoaderControlService)
      .iosSwipeBack$.pipe(takeUntilDestroyed(), filter(this.#isInFront))
      .subscribe(() => this.back());
    // Ionic focuses the window once it is open, unless the focus is in it. A key may have led on from the step by then.
    fromEvent(this.overlay, 'ionModalDidPresent')
      .pipe(
        takeUntilDestroyed(),
        filter(() => !this.#host.contains(document.activeElement)),
      )
      .subscribe(() => this.enterStep());
    this.overlay.style.setProperty('--backdrop-opacity', 'var(--ion-backdrop-opacity)');
    this.#watchKeyboard();
  }

  close(result?: Result): void {
    this.closing.set(true);
    // A second tap does nothing, and the keyboard goes down together with the sheet.
    this.#destroyed.onDestroy(blockTaps(this.#host));
    (document.activeElement as HTMLElement | null)?.blur();
    void this.overlay.dismiss(result);
  }

  /** On to the next step, or out after the last. */
  abstract continue(): void;

  /** The phone's back key, or the swipe. */
  protected abstract back(): void;

  /**
   * The step that has come takes the focus: who types goes on typing, and screen readers tell any other step. The keyboard
   * stays up from line to line, and goes down before a list or a longer text, which it would hide.
   */
  protected enterStep(): void {
    const step = this.#host.querySelector<HTMLElement>('.slot:not([inert])') ?? this.#host.querySelector('.body');
    if (!step || this.closing() || !this.#isInFront()) return;
    const focused = document.activeElement;
    if (step.contains(focused) && !focused?.matches(':disabled')) return;
    const first = step.querySelector<HTMLElement>('input:enabled, h2, .pick:enabled') ?? step;
    if (!first.matches('input, button')) first.tabIndex = -1;
    first.focus({ preventScroll: true });
  }

  /** Enter goes on, also from a text of several lines. On a button it presses the button. */
  protected keyPress(event: Event): void {
    if (event.target instanceof HTMLButtonElement) return;
    event.preventDefault();
    this.continue();
  }

  /** A tap beside the line leaves the focus where it is: the keyboard stays, and nothing moves under the thumb. */
  protected keepFocus(event: Event): void {
    if (!(event.target instanceof Element && event.target.closest('input, textarea, label'))) event.preventDefault();
  }

  #watchKeyboard(): void {
    const viewport = window.visualViewport;
    if (!viewport) return;
    const fit = (): void => this.visible.set({ top: viewport.offsetTop, height: viewport.height });
    fit();
    for (const event of ['resize', 'scroll']) {
      viewport.addEventListener(event, fit);
      this.#destroyed.onDestroy(() => viewport.removeEventListener(event, fit));
    }
  }
}
