import { Component, computed, output } from '@angular/core';
import type { PaymentFormOption } from '@app/documents/payment-form.types';
import { optionsOf } from '../options';
import { FieldNotesComponent } from './field-notes.component';
import { ModalFieldBase } from './modal-field-base';
import { OptionListComponent, type OptionRow } from './option-list.component';

/** One of a few options: a tap chooses it and goes on. */
@Component({
  selector: 'app-modal-select',
  imports: [FieldNotesComponent, OptionListComponent],
  template: `
    <h2>{{ field().title() }}</h2>
    <app-option-list [options]="options()" [rowOf]="rowOf" (pick)="select($event)">
      <app-field-notes [error]="field().error()" />
    </app-option-list>
  `,
  styleUrl: './list-field.css',
})
export class ModalSelectComponent extends ModalFieldBase<unknown> {
  readonly selected = output<void>();
  protected readonly options = computed(() => optionsOf(this.field()));
  protected readonly rowOf = ({ value, caption = '' }: PaymentFormOption): OptionRow => ({
    caption,
    picked: value === this.held(),
  });

  protected select({ value }: PaymentFormOption): void {
    this.send(value);
    this.selected.emit();
  }
}
