/*
 * Holds the editors that the step editor shows for single fields, and the table that picks one by
 * the kind of the field. Each reads its configuration and current value from the base class, turns
 * the value into text or rows, and passes a change to `write`. The text editor writes at each
 * keystroke, while the others write only once something is picked. Closing the window and
 * recalculating are left to the step editor.
 */
import { Component, computed, effect, inject, signal, type Type, untracked } from '@angular/core';
import { conformToMask, stripMask } from '@app/core/utils/masks';
import { removeSpaces } from '@app/core/utils/text';
import { EditorLineComponent } from '@app/documents/shared/payment-form/fields/editor-line.component';
import { OptionListComponent, type OptionRow } from '@app/documents/shared/payment-form/fields/option-list.component';
import { ModalsService } from '@app/shared/components/alerts/modals.service';
import { DatePickerComponent } from '@app/shared/components/date-picker/date-picker.component';
import { BaseFieldComponent } from '../engine/base-field.component';
import type { SelectItem } from '../field-config.types';
import { shownDayAndTime, shownTime } from './shown-values';

@Component({
  selector: 'app-mobile-modal-input',
  imports: [EditorLineComponent],
  template: `
    <app-editor-line
      [label]="title()"
      [text]="text()"
      [locked]="locked()"
      [invalid]="invalid()"
      [mask]="mask()"
      [keypad]="config().mask.type === 'amount' ? 'decimal' : 'text'"
      (typed)="type($event)"
    />
    <p>{{ config().component.tooltip }}</p>
  `,
  styleUrl: './modal-field.css',
})
export class MobileModalInputComponent extends BaseFieldComponent {
  protected readonly mask = computed(() => {
    const { TextMask: mask } = this.config().mask;
    return mask && { mask, guide: false };
  });
  /**
   * Puts back what `type` strips before writing. Null and undefined become empty text, and empty
   * text skips the mask, so an empty field shows none of its fixed signs.
   */
  protected readonly text = computed(() => {
    const text = String(this.value() ?? '');
    const mask = this.mask()?.mask;
    return text && mask ? conformToMask(text, mask) : text;
  });

  /** The form holds what was typed, without what the mask adds. */
  protected type(text: string): void {
    const { TextMask, stripMask: strips, type } = this.config().mask;
    // Only a mask given as an array is stripped; with a mask function the text goes on as typed.
    // Spaces are taken out of an amount after this, once the mask is off.
    const typed = strips && Array.isArray(TextMask) ? stripMask(text, TextMask) : text;
    this.write(type === 'amount' ? removeSpaces(typed) : typed);
  }
}

/**
 * What each kind asks the date picker for, and how its value is shown on the button. Each kind
 * that `MODAL_COMPONENTS` maps to the picker needs an entry here: the cast in `#kind` checks
 * nothing at run time, and reading `shown` of undefined would throw.
 */
const pickers = {
  datepicker: { asksFor: 'day', shown: (value: string): string => value },
  timePicker: { asksFor: 'time', shown: shownTime },
  dateTimePicker: { asksFor: 'dayAndTime', shown: shownDayAndTime },
} as const;

/** A day, a time or both, by wheels. */
@Component({
  selector: 'app-mobile-modal-picker',
  template: `
    <button type="button" class="pick" [disabled]="locked()" (click)="open()">
      <small>{{ title() }}</small>
      {{ text() || 'Выбрать' }}
    </button>
    <p>{{ config().component.tooltip }}</p>
  `,
  styleUrl: './modal-field.css',
})
export class MobileModalPickerComponent extends BaseFieldComponent {
  readonly #modals = inject(ModalsService);
  readonly #kind = computed(() => pickers[this.config().component.type as keyof typeof pickers]);
  protected readonly text = computed(() => this.#kind().shown(String(this.value() ?? '')));

  protected async open(): Promise<void> {
    const { asksFor } = this.#kind();
    // The picker gets the value as the form holds it, not the shortened text of the button. An
    // empty value is passed as undefined.
    const picked = await this.#modals.showModal<string>(DatePickerComponent, {
      asksFor,
      buttonText: 'Готово',
      value: this.value() || undefined,
    });
    // An empty answer leaves the field as it was.
    if (picked) this.write(picked);
  }
}

/** One of a list. A yes or no is a list of two. */
@Component({
  selector: 'app-mobile-modal-list',
  imports: [OptionListComponent],
  template: `
    <h2>{{ title() }}</h2>
    <app-option-list
      [wrap]="true"
      [class.locked]="locked()"
      [options]="options()"
      [rowOf]="rowOf()"
      (pick)="choose($event)"
    />
    <p>{{ config().component.tooltip }}</p>
  `,
  styleUrl: './modal-field.css',
})
export class MobileModalListComponent extends BaseFieldComponent {
  readonly #isSwitch = computed(() => this.config().component.type === 'checkbox');
  /**
   * Radio entries call their caption `label`, so they are rebuilt in the shape of the select
   * entries, which is what the list and `rowOf` expect.
   */
  protected readonly options = computed((): readonly SelectItem[] => {
    const { component, select, radioGroup } = this.config();
    if (this.#isSwitch()) return yesAndNo;
    if (component.type === 'select') return select.items();
    return radioGroup.items().map(({ value, label: caption }) => ({ value, caption }));
  });
  protected readonly rowOf = computed(() => {
    // A checkbox may hold a boolean or its text, so both are brought to the text used in
    // `yesAndNo`. Null gives String(false), that is 'false', and so a checkbox without a value
    // shows "Нет" as picked.
    const chosen = this.#isSwitch() ? String(this.value() === true || this.value() === 'true') : this.value();
    return ({ value, caption, description }: SelectItem): OptionRow => ({
      caption,
      note: description,
      picked: value === chosen,
    });
  });

  protected choose({ value }: SelectItem): void {
    // The list gets the lock only as a CSS class, so this check is what keeps a locked field from
    // being written. A checkbox gets a real boolean back: 'false' becomes false.
    if (!this.locked()) this.write(this.#isSwitch() ? value === 'true' : value);
  }
}

/**
 * Standing below the class that uses it is fine, as the computed reads it only after the module
 * has been evaluated.
 */
const yesAndNo: readonly SelectItem[] = [
  { value: 'true', caption: 'Да' },
  { value: 'false', caption: 'Нет' },
];

/** One of a long list, found by typing; the bank may search, too. */
@Component({
  selector: 'app-mobile-modal-autocomplete',
  imports: [EditorLineComponent, OptionListComponent],
  template: `
    <app-editor-line [label]="title()" [text]="text()" [locked]="locked()" (typed)="search($event)" />
    <p>{{ config().component.tooltip }}</p>
    <app-option-list [class.locked]="locked()" [options]="shown()" [rowOf]="rowOf()" (pick)="choose($event)" />
  `,
  styleUrl: './modal-field.css',
})
export class MobileModalAutocompleteComponent extends BaseFieldComponent {
  protected readonly text = signal('');
  protected readonly shown = signal<readonly SelectItem[]>([]);
  /**
   * The form holds the whole entry after a choice made here, but may hold a bare code before that,
   * which is looked up in the configured list.
   */
  readonly #chosen = computed((): SelectItem | undefined => {
    const value = this.value();
    if (value && typeof value === 'object') return value as SelectItem;
    return this.config()
      .select.items()
      .find((item) => item.value === value);
  });
  protected readonly rowOf = computed(() => {
    const chosen = this.#chosen()?.value;
    return ({ value, caption, description }: SelectItem): OptionRow => ({
      caption,
      note: description,
      picked: value === chosen,
    });
  });

  /**
   * Marks the latest request to the filter function; only its identity matters.
   */
  #search?: object;

  constructor() {
    super();
    // A new choice puts its caption in the line and brings back the full list. The list is read
    // untracked: otherwise a change of the items would run this again and overwrite what the
    // customer is typing.
    effect(() => {
      this.text.set(this.#chosen()?.caption ?? '');
      untracked(() => this.shown.set(this.config().select.items()));
    });
  }

  /**
   * Typing changes only the line and the list. The form keeps its value until an entry is picked.
   */
  protected async search(text: string): Promise<void> {
    this.text.set(text);
    const { items, filterFunction } = this.config().select;
    const wanted = text.toLowerCase().trim();
    if (!filterFunction) {
      // Finds the text in the code or in the caption. Empty text is part of every string, so
      // clearing the line shows the whole list.
      const fits = ({ value, caption }: SelectItem): boolean =>
        [value, caption].some((part) => part.toLowerCase().includes(wanted));
      this.shown.set(items().filter(fits));
      return;
    }
    const search = (this.#search = {});
    try {
      const found = await filterFunction(wanted);
      // Answers may come out of order. If "mo" is asked before "mos" but answered after it, its
      // mark is no longer the current one and its list is dropped.
      if (search === this.#search) this.shown.set(found);
    } catch (error) {
      // A failed search leaves the list that was there before.
      console.debug('The search found no answer', error);
    }
  }

  protected choose(item: SelectItem): void {
    // Writes the whole entry, not just its code, so the caption stays known even if the entry came
    // from a search and is not in the configured list.
    if (!this.locked()) this.write(item);
  }
}

/** The editors of the steps, by the kinds of fields. Others have no step. */
export const MODAL_COMPONENTS: Readonly<Record<string, Type<BaseFieldComponent> | undefined>> = {
  input: MobileModalInputComponent,
  datepicker: MobileModalPickerComponent,
  timePicker: MobileModalPickerComponent,
  dateTimePicker: MobileModalPickerComponent,
  select: MobileModalListComponent,
  radioGroup: MobileModalListComponent,
  checkbox: MobileModalListComponent,
  autocomplete: MobileModalAutocompleteComponent,
};
