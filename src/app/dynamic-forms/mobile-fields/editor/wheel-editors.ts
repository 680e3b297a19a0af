import { Component, computed, Directive, inject } from '@angular/core';
import { oneAtATime } from '@app/core/loader/one-at-a-time';
import { isoText } from '@app/core/utils/dates';
import { FieldNotesComponent } from '@app/documents/shared/payment-form/fields/field-notes.component';
import { ModalsService } from '@app/core/alerts/modals.service';
import { DatePickerComponent } from '@app/shared/components/date-picker/date-picker.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { BaseFieldComponent } from '../../engine/base-field.component';
import { shownDay, shownTime, textOf } from '../shown-values';

type AskedFor = 'day' | 'time' | 'dayAndTime';

/** A day, a time or both: a line that opens the wheels. They answer in the form that the control holds. */
@Directive()
abstract class WheelEditor extends BaseFieldComponent {
  readonly #modals = inject(ModalsService);

  protected abstract readonly asksFor: AskedFor;
  protected readonly text = computed(() => (this.asksFor === 'day' ? shownDay : shownTime)(this.value()));

  protected async open(): Promise<void> {
    const picked = await this.#ask();
    if (picked) this.write(picked);
  }

  readonly #ask = oneAtATime(() => {
    const value = isoText(textOf(this.value()));
    return this.#modals.showModal<string>(DatePickerComponent, { asksFor: this.asksFor, buttonText: 'Готово', value });
  });
}

const imports = [FieldNotesComponent, SvgIconComponent];
const styleUrl = './modal-field.css';
const template = `
  <button type="button" class="pick" [class.invalid]="invalid()" [disabled]="locked()" (click)="open()">
    <span [class.label]="text()">{{ title() }}</span>
    <span class="value">{{ text() }}</span>
    @if (!locked()) {
      <app-svg-icon [icon]="asksFor === 'time' ? 'places_wait' : 'calendar'" />
    }
  </button>
  <app-field-notes [tip]="component().tooltip" />
`;

@Component({ selector: 'app-mobile-modal-datepicker', imports, template, styleUrl })
export class MobileModalDatepickerComponent extends WheelEditor {
  protected readonly asksFor: AskedFor = 'day';
}

@Component({ selector: 'app-mobile-modal-timepicker', imports, template, styleUrl })
export class MobileModalTimepickerComponent extends WheelEditor {
  protected readonly asksFor: AskedFor = 'time';
}

@Component({ selector: 'app-mobile-modal-datetimepicker', imports, template, styleUrl })
export class MobileModalDatetimepickerComponent extends WheelEditor {
  protected readonly asksFor: AskedFor = 'dayAndTime';
}
