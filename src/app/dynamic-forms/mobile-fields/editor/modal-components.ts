import type { ComponentMap } from '../../engine/component-registry';
import {
  MobileModalCheckboxComponent,
  MobileModalRadiogroupComponent,
  MobileModalSelectComponent,
} from './list-editors';
import { MobileModalAutocompleteComponent } from './mobile-modal-autocomplete.component';
import { MobileModalInputComponent } from './mobile-modal-input.component';
import {
  MobileModalDatepickerComponent,
  MobileModalDatetimepickerComponent,
  MobileModalTimepickerComponent,
} from './wheel-editors';

/** The editors of the steps, by the kinds of fields. Others have no step. */
export const MODAL_COMPONENTS: ComponentMap = {
  input: MobileModalInputComponent,
  select: MobileModalSelectComponent,
  autocomplete: MobileModalAutocompleteComponent,
  datepicker: MobileModalDatepickerComponent,
  checkbox: MobileModalCheckboxComponent,
  radioGroup: MobileModalRadiogroupComponent,
  timePicker: MobileModalTimepickerComponent,
  dateTimePicker: MobileModalDatetimepickerComponent,
};
