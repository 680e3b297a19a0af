import { Component, computed, input, output, signal, viewChild } from '@angular/core';
import type { TextMask } from '@app/core/utils/masks';
import { type Keypad, TextLineComponent } from '@app/shared/components/text-line/text-line.component';

let lines = 0;

/** The line of the step editor: large text, the whole label above it, the count of the characters below. */
@Component({
  selector: 'app-editor-line',
  imports: [TextLineComponent],
  template: `
    <div class="line">
      <label [for]="id">{{ label() }}</label>
      <span class="row">
        <app-text-line
          enterKey="next"
          [inputId]="id"
          [text]="text()"
          [mask]="mask()"
          [keypad]="keypad()"
          [hidden]="hidden()"
          [multiline]="multiline()"
          [maxLength]="maxLength()"
          [disabled]="disabled() || locked()"
          [invalid]="invalid()"
          [describedBy]="describedBy()"
          (shortened)="wasCut.set($event)"
          (typed)="typed.emit($event)"
          (entered)="focused.set(true); entered.emit()"
          (left)="focused.set(false); left.emit($event)"
        />
        <ng-content />
      </span>
    </div>
    @if (wasCut()) {
      <p class="count too-long" role="alert">Вставлен не весь текст</p>
    }
    @if (maxLength() ?? mask()?.longest; as longest) {
      @if (invalid() && text().length > longest) {
        <p class="count too-long" role="alert">Слишком много символов: {{ text().length }}/{{ longest }}</p>
      } @else {
        <p class="count" aria-hidden="true">{{ text().length }}/{{ longest }}</p>
      }
    }
  `,
  styleUrl: './editor-line.component.css',
  host: {
    '[class.raised]': '!!text() || focused()',
    '[class.long]': 'label().length > 30',
    '[class.locked]': 'locked()',
    '[class.disabled]': 'disabled()',
    '[class.invalid]': 'invalid()',
  },
})
export class EditorLineComponent {
  readonly label = input.required<string>();
  readonly text = input.required<string>();
  readonly disabled = input(false);
  /** A fixed value: it can be read, but not typed over. */
  readonly locked = input(false);
  readonly invalid = input(false);
  readonly mask = input<TextMask>();
  readonly keypad = input<Keypad>('text');
  readonly hidden = input(false);
  readonly maxLength = input<number>();
  readonly multiline = input(false);
  readonly describedBy = input<string>();

  readonly typed = output<string>();
  readonly entered = output<void>();
  readonly left = output<FocusEvent>();

  protected readonly id = `editor-line-${++lines}`;
  protected readonly focused = signal(false);
  protected readonly wasCut = signal(false);
  protected readonly line = viewChild(TextLineComponent);
  readonly element = computed(() => this.line()?.element()?.nativeElement);
}
