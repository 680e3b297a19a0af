import {
  afterNextRender,
  booleanAttribute,
  Component,
  computed,
  forwardRef,
  inject,
  Injector,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { isDecimal, type TextMask, withComma } from '@app/core/utils/masks';
import { removeSpaces } from '@app/core/utils/text';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { TextLineComponent } from '@app/shared/components/text-line/text-line.component';
import { ValueAccessor } from '@app/shared/components/value-accessor';
import { ConformToMaskPipe } from '@app/shared/pipes/conform-to-mask.pipe';

let count = 0;

/** A number, chosen on a range or out of a list of allowed ones. It may also be typed, and then lie between these. */
@Component({
  selector: 'app-form-slider',
  imports: [SvgIconComponent, TextLineComponent],
  templateUrl: './form-slider.component.html',
  styleUrl: './form-slider.component.css',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => FormSliderComponent), multi: true }],
})
export class FormSliderComponent extends ValueAccessor<number> {
  readonly #injector = inject(Injector);
  readonly #masked = inject(ConformToMaskPipe);

  readonly label = input('Название слайдера');
  /** At the other end of the label: the largest value. */
  readonly info = input('');
  readonly min = input(0);
  readonly max = input(100);
  readonly step = input(1);
  /** The allowed numbers, ascending. */
  readonly values = input<readonly number[] | null>();
  readonly textMask = input<TextMask | null>();
  readonly manual = input(false, { transform: booleanAttribute });

  readonly value = signal(0);
  /** Lists replace one another; an empty one changes nothing. */
  readonly #allowed = linkedSignal<readonly number[] | null | undefined, readonly number[]>({
    source: this.values,
    computation: (values, before) => (values?.length ? values : (before?.value ?? [])),
  });
  protected readonly range = computed(() => {
    const { length } = this.#allowed();
    return length
      ? { min: 0, max: length - 1, step: 1, position: this.#closest(this.value()) }
      : { min: this.min(), max: this.max(), step: this.step(), position: this.value() };
  });
  protected readonly filled = computed(() => {
    const { min, max, position } = this.range();
    return max > min ? ((position - min) / (max - min)) * 100 : 0;
  });

  protected readonly id = `form-slider-${++count}`;
  protected readonly manualMode = signal(false);
  /** Undefined until something is typed: the form may have begun with a number out of range, which isn't marked. */
  protected readonly typed = signal<string | undefined>(undefined);
  protected readonly invalidInput = computed(() => {
    const text = this.typed();
    return text !== undefined && readNumber(text) !== this.#inRange(readNumber(text));
  });
  protected readonly line = viewChild(TextLineComponent);

  /** What stood here when the finger came down on the line. */
  #before: { readonly value: number; readonly typed?: string; readonly isOpen?: boolean } = { value: 0 };

  /** The field was opened by a tap: the line then takes over the focus without its frame. */
  protected readonly tapped = signal(false);

  protected readonly shown = computed(() => {
    const mask = this.textMask()?.mask;
    if (!mask) return String(this.value());
    const text = this.value() ? this.#masked.transform(this.value(), mask) : '';
    return isDecimal(mask) ? withComma(text) : text;
  });

  writeValue(value: unknown): void {
    this.value.set(Number(value) || 0);
  }

  protected onSliderChange(position: number): void {
    this.manualMode.set(false);
    this.#choose(this.#allowed()[position] ?? position);
  }

  protected touch(): void {
    this.#before = { value: this.value(), typed: this.typed(), isOpen: this.manualMode() };
  }

  /** The finger scrolls the page, but the browser has moved the knob to it at the first touch. */
  protected takeBack(knob: HTMLInputElement): void {
    const { value, typed, isOpen } = this.#before;
    if (value !== this.value()) this.#choose(value);
    // The template may not have been drawn since.
    knob.valueAsNumber = this.range().position;
    if (isOpen && !this.manualMode()) this.enableManualMode(typed);
  }

  protected openField({ detail }: MouseEvent): void {
    this.tapped.set(detail > 0);
    this.enableManualMode();
  }

  /** On iPhones the pen doesn't take the focus: the line loses it only to the field, which gives it back. */
  protected leaveLine(): void {
    if (!this.manualMode()) this.tapped.set(false);
  }

  protected enableManualMode(typed?: string): void {
    this.typed.set(typed);
    this.manualMode.set(true);
    const focus = (): void => {
      const field = this.line()?.element()?.nativeElement;
      field?.focus();
      field?.setSelectionRange(field.value.length, field.value.length);
    };
    afterNextRender(focus, { injector: this.#injector });
  }

  /** The field goes with its focus, which the line takes over. Enter does no more than that. */
  protected closeField(event: Event, knob: HTMLInputElement): void {
    event.preventDefault();
    knob.focus({ preventScroll: true });
  }

  /** What was typed becomes the nearest number that is allowed. */
  protected onInputBlur(): void {
    if (!this.manualMode()) return;
    this.manualMode.set(false);
    const text = this.typed();
    if (text !== undefined) this.#choose(this.#inRange(readNumber(text)));
  }

  #choose(value: number): void {
    this.value.set(value);
    this.reportChange(value);
    this.reportTouch();
  }

  #inRange(value: number): number {
    const allowed = this.#allowed();
    return Math.min(Math.max(value, allowed[0] ?? this.min()), allowed.at(-1) ?? this.max());
  }

  /** The nearest allowed number; of two equally near, the smaller. */
  #closest(value: number): number {
    const distances = this.#allowed().map((allowed) => Math.abs(allowed - value));
    return distances.indexOf(Math.min(...distances));
  }
}

const readNumber = (text: string): number => parseFloat(removeSpaces(text)) || 0;
