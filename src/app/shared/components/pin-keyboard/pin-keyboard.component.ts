import { Component, ElementRef, inject, input, output } from '@angular/core';
import { isCovered } from '@app/core/navigation/covered';
import { alertIsOpen } from '@app/core/navigation/overlays';
import { SvgIconComponent } from '../svg-icon/svg-icon.component';

const biometricKey = 9;
const eraseKey = 11;

/** The keypad for PINs. It takes its size from `--key` and `--key-gap`. */
@Component({
  selector: 'app-pin-keyboard',
  imports: [SvgIconComponent],
  templateUrl: './pin-keyboard.component.html',
  styleUrl: './pin-keyboard.component.css',
  host: { 'data-mark': 'keys', '(document:keydown)': 'press($event)' },
})
export class PinKeyboardComponent {
  /** Shows the biometric key. */
  readonly enableFinger = input(false);
  readonly type = input<string>();

  readonly symbol = output<number>();
  readonly erase = output<void>();
  readonly fingerprint = output<void>();

  protected readonly keys = [1, 2, 3, 4, 5, 6, 7, 8, 9, 0, 0, 0];
  protected readonly biometricKey = biometricKey;
  protected readonly eraseKey = eraseKey;

  readonly #host = inject<ElementRef<Element>>(ElementRef).nativeElement;
  /** Keys whose click is still to come: with two thumbs the next one may be down before. */
  readonly #touched = new Set<number>();

  clickKey(position: number, value: number): void {
    if (position === eraseKey) this.erase.emit();
    else if (position !== biometricKey) this.symbol.emit(value);
    else if (this.enableFinger()) this.fingerprint.emit();
  }

  /** Keys answer as soon as the finger is down. */
  protected touch(event: PointerEvent, position: number, value: number): void {
    if (event.button) return;
    this.#touched.add(position);
    this.clickKey(position, value);
  }

  /** A key of a keyboard that is attached to the phone. */
  protected press({ key, repeat, altKey, ctrlKey, metaKey }: KeyboardEvent): void {
    const isElsewhere = alertIsOpen() || isCovered(this.#host) || document.querySelector('.taps-blocked');
    if (repeat || altKey || ctrlKey || metaKey || isElsewhere) return;
    if (/^\d$/.test(key)) this.symbol.emit(Number(key));
    else if (key === 'Backspace') this.erase.emit();
  }

  /** A click without a touch comes from a keyboard or a screen reader. */
  protected click(position: number, value: number): void {
    if (!this.#touched.delete(position)) this.clickKey(position, value);
  }
}
