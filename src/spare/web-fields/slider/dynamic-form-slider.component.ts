import { Component, computed, effect, type ElementRef, forwardRef, signal, viewChild } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { watchDrags } from '@app/shared/components/drag';
import { BaseControlComponent } from '../base-control.component';
import { DynamicFormInputComponent } from '../input/dynamic-form-input.component';
import { fieldTitle } from '../input/field-title';

const keySteps: Readonly<Record<string, number>> = {
  ArrowLeft: -1,
  ArrowDown: -1,
  ArrowRight: 1,
  ArrowUp: 1,
  Home: -Infinity,
  End: Infinity,
};

const within = (number: number, max: number): number => Math.min(Math.max(number, 0), max);

/** One out of a list of values, chosen with a handle. A tap on the track changes nothing. */
@Component({
  selector: 'app-dynamic-form-slider',
  imports: [DynamicFormInputComponent],
  template: `
    <app-dynamic-form-input readonly [config]="config()" [text]="value()" />
    <div #track class="track" [class.locked]="locked()">
      <div class="line"><div class="filled" [style.translate.%]="position() - 100"></div></div>
      <div
        #handle
        class="handle"
        role="slider"
        [style.left.%]="position()"
        [class.active]="active()"
        [attr.tabindex]="locked() ? -1 : 0"
        [attr.aria-label]="title()"
        [attr.aria-disabled]="locked()"
        [attr.aria-valuemin]="steps()[0]"
        [attr.aria-valuemax]="steps()[last()]"
        [attr.aria-valuenow]="value() || steps()[index()]"
        (keydown)="handleKeyDown($event)"
      ></div>
    </div>
  `,
  styleUrls: ['../input/error-frame.css', './dynamic-form-slider.component.css'],
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DynamicFormSliderComponent), multi: true }],
})
export class DynamicFormSliderComponent extends BaseControlComponent<number> {
  private readonly track = viewChild.required<ElementRef<HTMLElement>>('track');
  private readonly handle = viewChild.required<ElementRef<HTMLElement>>('handle');

  protected readonly value = signal<unknown>(null);
  protected readonly index = signal(0);
  protected readonly active = signal(false);
  protected readonly title = computed(() => fieldTitle(this.config()));
  protected readonly steps = computed(() => this.config().slider.steps ?? []);
  protected readonly last = computed(() => this.steps().length - 1);
  protected readonly position = computed(() => (this.last() > 0 ? (this.index() / this.last()) * 100 : 0));

  /** Where the last drag ended, in steps: mostly between two. Counted in pixels it would not survive a turn of the phone. */
  #origin = 0;

  constructor() {
    super();
    effect((ended) =>
      ended(
        watchDrags(this.handle().nativeElement, {
          axis: 'x',
          anyStart: true,
          claim: () => this.#movable() && this.track().nativeElement.offsetWidth > 0,
          move: (distance) => {
            this.active.set(true);
            this.#choose(Math.round(this.#reached(distance)));
          },
          end: (distance) => {
            this.active.set(false);
            this.#origin = this.#reached(distance);
          },
        }),
      ),
    );
  }

  /** A value between the steps is shown, and leaves the handle where it is. */
  writeValue(value: unknown): void {
    this.value.set(value);
    const index = this.steps().indexOf(value as number);
    if (index < 0 && value) return;
    this.index.set(Math.max(index, 0));
    // A form that echoes the value must not move the origin of a running drag.
    if (!this.active()) this.#origin = this.index();
  }

  protected handleKeyDown(event: KeyboardEvent): void {
    const by = keySteps[event.key];
    if (!by || !this.#movable()) return;
    event.preventDefault();
    this.#origin = within(this.index() + by, this.last());
    this.#choose(this.#origin);
  }

  #movable(): boolean {
    return !this.locked() && this.steps().length > 0;
  }

  #reached(distance: number): number {
    return within(this.#origin + (distance * this.last()) / this.track().nativeElement.offsetWidth, this.last());
  }

  #choose(index: number): void {
    const value = this.steps()[index];
    if (value === undefined) return;
    this.index.set(index);
    this.value.set(value);
    this.reportTouch();
    this.reportChange(value);
  }
}
