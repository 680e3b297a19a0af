import type { Type } from '@angular/core';
import type { ComponentType } from '../field-config.types';

/** A field's class, or the way to one that is fetched when it is first shown. */
export type FieldComponent = Type<unknown> | { readonly load: () => Promise<Type<unknown>> };
export type ComponentMap = Readonly<Partial<Record<ComponentType, FieldComponent>>>;

const later = <File>(file: () => Promise<File>, name: keyof File): FieldComponent => ({
  load: async () => (await file())[name] as Type<unknown>,
});

/** The fields of the web layouts. None is imported outright: no page of the phone needs them. */
export const DEFAULT_COMPONENTS: ComponentMap = {
  button: later(() => import('@spare/web-fields/button/form-button.component'), 'FormButtonComponent'),
  input: later(() => import('@spare/web-fields/input/form-input-wrapper.component'), 'FormInputWrapperComponent'),
  select: later(() => import('@spare/web-fields/select/form-select-wrapper.component'), 'FormSelectWrapperComponent'),
  autocomplete: later(
    () => import('@spare/web-fields/select/form-autocomplete-wrapper.component'),
    'FormAutocompleteWrapperComponent',
  ),
  biksearch: later(
    () => import('@spare/web-fields/bank-search/form-biksearch-wrapper.component'),
    'FormBiksearchWrapperComponent',
  ),
  accordion: later(() => import('@spare/web-fields/layout/form-accordion.component'), 'FormAccordionComponent'),
  slider: later(() => import('@spare/web-fields/slider/form-slider-wrapper.component'), 'FormSliderWrapperComponent'),
  datepicker: later(
    () => import('@spare/web-fields/date-time/form-datepicker-wrapper.component'),
    'FormDatepickerWrapperComponent',
  ),
  checkbox: later(
    () => import('@spare/web-fields/choice/form-checkbox-wrapper.component'),
    'FormCheckboxWrapperComponent',
  ),
  checkboxSelect: later(
    () => import('@spare/web-fields/choice/form-checkbox-select-wrapper.component'),
    'FormCheckboxSelectWrapperComponent',
  ),
  radioSelect: later(
    () => import('@spare/web-fields/choice/form-checkbox-select-wrapper.component'),
    'FormCheckboxSelectWrapperComponent',
  ),
  swiftsearch: later(
    () => import('@spare/web-fields/bank-search/form-swiftsearch-wrapper.component'),
    'FormSwiftsearchWrapperComponent',
  ),
  separator: later(() => import('@spare/web-fields/layout/form-separator.component'), 'FormSeparatorComponent'),
  textarea: later(
    () => import('@spare/web-fields/textarea/form-textarea-wrapper.component'),
    'FormTextareaWrapperComponent',
  ),
  radioGroup: later(
    () => import('@spare/web-fields/choice/form-radio-group-wrapper.component'),
    'FormRadioGroupWrapperComponent',
  ),
  timePicker: later(
    () => import('@spare/web-fields/date-time/form-timepicker-wrapper.component'),
    'FormTimepickerWrapperComponent',
  ),
  dateTimePicker: later(
    () => import('@spare/web-fields/date-time/form-date-time-picker-wrapper.component'),
    'FormDateTimePickerWrapperComponent',
  ),
  attachment: later(
    () => import('@spare/web-fields/attachment/form-attachment-wrapper.component'),
    'FormAttachmentWrapperComponent',
  ),
  tabBar: later(() => import('@spare/web-fields/tabs/form-tabs-wrapper.component'), 'FormTabsWrapperComponent'),
  infoMessage: later(
    () => import('@app/shared/components/info-message-field/info-message-field.component'),
    'InfoMessageFieldComponent',
  ),
  carousel: later(
    () => import('@spare/web-fields/carousel/form-carousel-wrapper.component'),
    'FormCarouselWrapperComponent',
  ),
};

const input = later(() => import('./mobile-input-stub.component'), 'MobileInputStubComponent');

export const MOBILE_COMPONENTS: ComponentMap = Object.assign({ input }, DEFAULT_COMPONENTS, { input });

/** The component for a kind of field. The app's own components replace built-in ones, but add no new kind. */
export function componentFor(
  type: ComponentType,
  builtIn: ComponentMap,
  own: ComponentMap | undefined,
): FieldComponent {
  if (Object.hasOwn(builtIn, type)) return own?.[type] ?? builtIn[type]!;
  const supported = Object.keys(builtIn).join(', ');
  throw new Error(`Trying to use an unsupported type (${type}).\n        Supported types: ${supported}`);
}
