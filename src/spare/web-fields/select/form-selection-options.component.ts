import {
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  output,
  signal,
  viewChildren,
} from '@angular/core';
import { SafeHtmlDirective } from '@app/shared/pipes/safe-html.directive';
import type { FieldConfig, SelectItem } from '@app/dynamic-forms/field-config.types';
import { ConfigUtilService } from '../../library/config-util.service';
import { SelectionOptionsService } from './selection-options.service';

export const pickKeys = ['Enter', 'Spacebar', ' '];
const steps: Readonly<Record<string, number>> = { ArrowDown: 1, Down: 1, ArrowUp: -1, Up: -1 };
const keyCodes = [...Object.keys(steps), 'Home', 'End', ...pickKeys];

let count = 0;

/** The list that drops down under a select or a search. Its owner gives it a positioned box to hang from. */
@Component({
  selector: 'app-form-selection-options',
  imports: [SafeHtmlDirective],
  template: `
    @for (item of options(); track $index) {
      <button
        #row
        type="button"
        role="option"
        [id]="id + '-' + $index"
        [tabIndex]="steered() ? -1 : 0"
        [attr.aria-selected]="$index === activeItemIndex()"
        (click)="optionSelect(item)"
      >
        <span>{{ item.caption }}</span>
        @if (item.description) {
          <span class="description">{{ item.description }} {{ item.additionalDescription }}</span>
        }
        @if (item.unicode) {
          <span [appSafeHtml]="util.unescapeUnicode(item.unicode)"></span>
        }
      </button>
    }
  `,
  styleUrl: './form-selection-options.component.css',
  host: {
    role: 'listbox',
    '[id]': 'id',
    '[class.open]': 'isShown()',
    '[attr.inert]': 'isShown() ? null : ""',
    // The focus stays with the owner.
    '(mousedown)': '$event.preventDefault()',
  },
})
export class FormSelectionOptionsComponent {
  readonly #box = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  readonly #picks = inject(SelectionOptionsService);
  protected readonly util = inject(ConfigUtilService);

  readonly open = input(false);
  readonly options = input.required<readonly SelectItem[]>();
  readonly config = input<FieldConfig>();
  /** The parent passes its key presses on to the list. Otherwise the Tab key leads through the rows. */
  readonly steered = input(false);
  readonly picked = output<SelectItem>();

  readonly id = `selection-options-${++count}`;
  /** Setting it scrolls to the row, also when that was active already. */
  readonly activeItemIndex = signal<number | undefined>(undefined, { equal: () => false });
  readonly activeId = computed(() =>
    this.isShown() && this.#active() ? `${this.id}-${this.activeItemIndex()}` : null,
  );

  protected readonly isShown = computed(() => this.open() && this.options().length > 0);
  private readonly rows = viewChildren<ElementRef<HTMLElement>>('row');
  readonly #active = computed<SelectItem | undefined>(() => this.options()[this.activeItemIndex() ?? -1]);

  constructor() {
    // Not by scrollIntoView, which would move the page, too.
    afterRenderEffect(() => {
      const row = this.rows()[this.activeItemIndex() ?? -1]?.nativeElement;
      if (!row || !this.isShown()) return;
      const lowest = row.offsetTop + row.offsetHeight - this.#box.clientHeight;
      this.#box.scrollTop = Math.min(row.offsetTop, Math.max(lowest, this.#box.scrollTop));
    });
  }

  highlightOption(item: SelectItem): void {
    const index = this.options().indexOf(item);
    if (index >= 0) this.activeItemIndex.set(index);
  }

  handleKeydown(event: KeyboardEvent): void {
    const { key } = event;
    if (!keyCodes.includes(key)) return;
    event.preventDefault();
    const { length } = this.options();
    const active = this.#active();
    if (!length) return;
    const by = steps[key];
    if (by) this.activeItemIndex.update((now) => (now === undefined ? 0 : (now + by + length) % length));
    else if (key === 'Home') this.activeItemIndex.set(0);
    else if (key === 'End') this.activeItemIndex.set(length - 1);
    else if (active) this.optionSelect(active);
  }

  protected optionSelect(item: SelectItem): void {
    this.#picks.SelectedOption.next({ item, config: this.config() });
    this.picked.emit(item);
  }
}
