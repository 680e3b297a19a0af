import { Component, type ElementRef, computed, input, output, viewChild } from '@angular/core';
import { MaskitoDirective } from '@maskito/angular';
import { maskitoOptions } from '@app/core/utils/mask-input';
import type { TextMask } from '@app/core/utils/masks';

export type Keypad = 'text' | 'digits' | 'decimal';

let lines = 0;

/** The line the customer types on in the step editor: label above it, count of the characters below. */
@Component({
  selector: 'app-text-line',
  imports: [MaskitoDirective],
  templateUrl: './text-line.component.html',
  styleUrl: './text-line.component.css',
  host: {
    '[class.raised]': '!!text() || focused()',
    '[class.long]': 'label().length > 30',
    '[class.locked]': 'locked()',
    '[class.invalid]': 'invalid()',
  },
})
export class TextLineComponent {
  readonly label = input.required<string>();
  readonly text = input.required<string>();
  readonly focused = input(false);
  readonly disabled = input(false);
  /** A fixed value: it can be read, but not typed over. */
  readonly locked = input(false);
  readonly invalid = input(false);
  readonly mask = input<TextMask>();
  readonly keypad = input<Keypad>('text');
  readonly hidden = input(false);
  readonly maxLength = input<number>();
  readonly multiline = input(false);

  readonly typed = output<string>();
  readonly entered = output<void>();
  readonly left = output<FocusEvent>();

  protected readonly id = `text-line-${++lines}`;
  readonly element = viewChild<ElementRef<HTMLInputElement | HTMLTextAreaElement>>('element');
  protected readonly maskito = computed(() => maskitoOptions(this.mask()));
}
