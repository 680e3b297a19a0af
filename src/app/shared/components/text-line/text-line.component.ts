import {
  Component,
  type ElementRef,
  afterRenderEffect,
  computed,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { MaskitoDirective } from '@maskito/angular';
import { maskitoTransform } from '@maskito/core';
import { maskitoOptions } from '@app/core/utils/mask-input';
import { isDecimal, isForeign, type TextMask, withComma } from '@app/core/utils/masks';
import { SvgIconComponent } from '../svg-icon/svg-icon.component';

type TextElement = HTMLInputElement | HTMLTextAreaElement;

export type Keypad = 'text' | 'digits' | 'decimal';

interface Typed {
  readonly text: string;
  /** The text as the form has got it. */
  readonly held: string;
  /** Where the caret stood if something was deleted. */
  readonly caret: number | null;
  /** The keyboard still puts a word together. */
  readonly composing: boolean;
}

const nothing: Typed = { text: '', held: '', caret: null, composing: false };

/** So many characters go into a text of several lines. */
export const longestText = 255;

/**
 * The input that the customer types in: with masks, the right keypad, text that grows up to five lines and the mark of
 * a wrong value. The field around it adds label and underline, and sets font, colour and `--line-padding`.
 */
@Component({
  selector: 'app-text-line',
  imports: [MaskitoDirective, SvgIconComponent],
  templateUrl: './text-line.component.html',
  styleUrl: './text-line.component.css',
})
export class TextLineComponent {
  /** What a label names in its `for`. */
  readonly inputId = input.required<string>();
  /** Its name, where no label gives it one. */
  readonly label = input<string>();
  readonly text = input.required<string>();
  readonly mask = input<TextMask | null>();
  readonly keypad = input<Keypad>('text');
  /** Dots in place of the characters. */
  readonly hidden = input(false);
  /** The element's type, where it isn't to follow from `keypad` and `hidden`. */
  readonly inputType = input<string>();
  readonly multiline = input(false);
  /** With `multiline`: always this many lines, in which a text of any length scrolls. */
  readonly rows = input<number>();
  readonly minLength = input<number>();
  readonly maxLength = input<number>();
  readonly disabled = input(false);
  readonly readonly = input(false);
  /** False: the Tab key skips the input. */
  readonly reachable = input(true);
  readonly invalid = input(false);
  /** Ids of the texts that explain the field. */
  readonly describedBy = input<string | null>();
  /** What the keyboard writes on its Enter key. */
  readonly enterKey = input<string>();

  readonly typed = output<string>();
  readonly entered = output<void>();
  readonly left = output<FocusEvent>();
  /** Before each change: whether there is no room for all that is being pasted, and the browser leaves out the rest. */
  readonly shortened = output<boolean>();

  protected readonly longestText = longestText;
  readonly element = viewChild<ElementRef<TextElement>>('element');
  protected readonly maskito = computed(() => (this.multiline() ? null : maskitoOptions(this.mask())));
  readonly #typed = signal(nothing);
  /**
   * Until the line is left, a sum stands as it was typed: ",00" while its rubles are missing. So does a word that the
   * keyboard puts together, since it would come a second time: until it is whole, or the form brings another text.
   */
  protected readonly shown = linkedSignal<{ text: string; typed: Typed }, string>({
    source: () => ({ text: this.text(), typed: this.#typed() }),
    computation: ({ text, typed }, before) => {
      const isNew = typed !== before?.source.typed;
      if ((typed.composing && isNew) || typed.held === text) return typed.text;
      // Sums are read and typed with a comma. The form holds them with a point, as the bank takes them.
      return isDecimal(this.mask()?.mask) ? withComma(text) : text;
    },
  });

  constructor() {
    // When the form refuses what was typed, the binding sees no change, so the element's text is put back here.
    afterRenderEffect(() => {
      const { text, caret } = this.#typed();
      const element = this.element()?.nativeElement;
      if (element && element.value !== this.shown()) element.value = this.shown();
      // Android has set it since as if no mask had written the text anew. At the end it's right, or nothing was deleted.
      else if (caret !== null && caret < text.length && element?.value === text)
        element.setSelectionRange(caret, caret);
    });
  }

  protected type(text: string, { inputType = '', isComposing: composing = false }: Partial<InputEvent> = {}): void {
    const caret = inputType.startsWith('delete') ? this.element()!.nativeElement.selectionStart : null;
    const held = this.#written(text);
    this.#typed.set({ text, held, caret, composing });
    this.typed.emit(held);
  }

  /** The keyboard's word is whole, but the customer may go on typing. */
  protected endWord(): void {
    this.#typed.update((typed) => ({ ...typed, caret: null, composing: false }));
  }

  /** From now on the line shows the text as the form has it. */
  protected rest(): void {
    this.#typed.set(nothing);
  }

  protected watchRoom(event: InputEvent, { maxLength, value, selectionStart, selectionEnd }: TextElement): void {
    // A mask makes room itself; a text of several lines has none.
    const isMasked = !!this.mask() && !this.multiline();
    const isWatched = maxLength >= 0 && !isMasked && event.inputType.startsWith('insertFrom');
    const pasted = event.data ?? event.dataTransfer?.getData('text/plain') ?? '';
    this.shortened.emit(isWatched && pasted.length > maxLength - value.length + selectionEnd! - selectionStart!);
  }

  /** Some browsers fill fields in without an `input` event. */
  protected changed(text: string): void {
    if (text !== this.shown()) this.type(text);
  }

  /** As the mask writes the whole text, which it hasn't done yet where ",00" or the keyboard's word stands. */
  #written(text: string): string {
    const [mask, options] = [this.mask()?.mask, this.maskito()];
    // A digit too many would make it somebody else's phone.
    if (!options || isForeign(text, mask)) return text;
    if (typeof mask === 'function') return mask(text);
    return maskitoTransform({ value: text, selection: [text.length, text.length] }, options).value;
  }
}
