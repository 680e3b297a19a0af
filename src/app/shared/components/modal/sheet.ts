import { computed, DestroyRef, inject, signal } from '@angular/core';

/** Released further down than this, in px, the sheet goes out. */
const closeBeyond = 100;
const glideStepMs = 10;

/**
 * How far a bottom sheet is pushed down, and its way back or out once the finger has left it. Created in a field of
 * the component.
 */
export class Sheet {
  readonly offset = signal(0);
  readonly transform = computed(() => `translate3d(0, ${this.offset()}px, 0)`);
  /** The sheet is gliding by itself: drags are ignored. */
  moving = false;

  readonly #height: () => number;
  readonly #closed: () => void;
  #timer: ReturnType<typeof setTimeout> | undefined;

  constructor(height: () => number, closed: () => void) {
    this.#height = height;
    this.#closed = closed;
    inject(DestroyRef).onDestroy(() => clearTimeout(this.#timer));
  }

  push(offset: number): void {
    if (!this.moving) this.offset.set(Math.max(0, offset));
  }

  release(): void {
    if (this.moving) return;
    if (this.offset() > closeBeyond) this.slideOut();
    else this.#glide(0);
  }

  slideOut(): void {
    if (!this.moving) this.#glide(Math.max(this.offset(), this.#height()), this.#closed);
  }

  /** Moves the sheet to `end`, speeding up: by 2, 4, 6 … px a step. */
  #glide(end: number, then?: () => void): void {
    const direction = Math.sign(end - this.offset());
    let step = window.matchMedia?.('(prefers-reduced-motion: reduce)').matches ? Infinity : 0;
    const next = (): void => {
      step += 2;
      const left = Math.abs(end - this.offset());
      this.offset.set(left <= step ? end : this.offset() + direction * step);
      this.moving = left > step;
      if (this.moving) this.#timer = setTimeout(next, glideStepMs);
      else then?.();
    };
    next();
  }
}
