import { MobileInfoMessageComponent } from '@app/shared/components/info-message-field/info-message-field.component';
import type { ComponentMap } from '../engine/component-registry';
import {
  MobileAutocompleteComponent,
  MobileDatepickerComponent,
  MobileDatetimepickerComponent,
  MobileInputComponent,
  MobileRadiogroupComponent,
  MobileSelectComponent,
  MobileTimepickerComponent,
} from './boxed-fields';
import { MobileAttachmentComponent } from './mobile-attachment.component';
import { MobileButtonComponent } from './mobile-button.component';
import { MobileCarouselComponent } from './mobile-carousel.component';
import { MobileCheckboxComponent } from './mobile-checkbox.component';
import { MobileTabbarComponent } from './mobile-tabbar.component';

/** The fields of the page, by their kinds. */
export const APP_COMPONENTS: ComponentMap = {
  input: MobileInputComponent,
  button: MobileButtonComponent,
  select: MobileSelectComponent,
  autocomplete: MobileAutocompleteComponent,
  datepicker: MobileDatepickerComponent,
  checkbox: MobileCheckboxComponent,
  radioGroup: MobileRadiogroupComponent,
  timePicker: MobileTimepickerComponent,
  dateTimePicker: MobileDatetimepickerComponent,
  attachment: MobileAttachmentComponent,
  tabBar: MobileTabbarComponent,
  infoMessage: MobileInfoMessageComponent,
  carousel: MobileCarouselComponent,
};
