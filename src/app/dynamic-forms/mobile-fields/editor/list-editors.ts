import { Component, computed, Directive, type Signal } from '@angular/core';
import { isSameCode, isTrue } from '@app/core/utils/values';
import { FieldNotesComponent } from '@app/documents/shared/payment-form/fields/field-notes.component';
import { OptionListComponent, type OptionRow } from '@app/documents/shared/payment-form/fields/option-list.component';
import { BaseFieldComponent } from '../../engine/base-field.component';
import type { SelectItem } from '../../field-config.types';

/** Base of the editors that choose one entry of a list. */
@Directive()
export abstract class ListEditor extends BaseFieldComponent {
  protected abstract readonly options: Signal<readonly SelectItem[]>;
  /** The value of the entry that is marked. */
  protected readonly marks: Signal<unknown> = this.value;

  protected readonly rowOf = computed(() => {
    const chosen = this.marks();
    return ({ value, caption, description }: SelectItem): OptionRow => ({
      caption,
      note: description,
      picked: isSameCode(value, chosen),
    });
  });

  protected choose({ value }: SelectItem): void {
    this.write(value);
  }
}

const imports = [FieldNotesComponent, OptionListComponent];
const styleUrl = './modal-field.css';
const template = `
  <h2 [class.invalid]="invalid()">{{ title() }}</h2>
  <app-option-list [class.locked]="locked()" [options]="options()" [rowOf]="rowOf()" (pick)="choose($event)" />
  <app-field-notes [tip]="component().tooltip" />
`;

@Component({ selector: 'app-mobile-modal-select', imports, template, styleUrl })
export class MobileModalSelectComponent extends ListEditor {
  protected readonly options = computed(() => this.config().select.items());
}

@Component({ selector: 'app-mobile-modal-radiogroup', imports, template, styleUrl })
export class MobileModalRadiogroupComponent extends ListEditor {
  protected readonly options = computed((): SelectItem[] => {
    const items = this.config().radioGroup.items();
    return items.map(({ value, label }) => ({ value, caption: label }));
  });
}

@Component({ selector: 'app-mobile-modal-checkbox', imports, template, styleUrl })
export class MobileModalCheckboxComponent extends ListEditor {
  protected readonly options = computed((): SelectItem[] => [
    { value: 'true', caption: 'Да' },
    { value: 'false', caption: 'Нет' },
  ]);
  protected override readonly marks = computed(() => String(isTrue(this.value())));

  protected override choose({ value }: SelectItem): void {
    this.write(isTrue(value));
  }
}
