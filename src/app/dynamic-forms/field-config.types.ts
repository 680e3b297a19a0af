import { signal, type WritableSignal } from '@angular/core';
import type { FormGroup, ValidatorFn } from '@angular/forms';
import type { InputMask } from '@app/core/utils/masks';

/** The kinds of fields that the bank describes. */
export const ComponentType = {
  Select: 'select',
  Autocomplete: 'autocomplete',
  Button: 'button',
  Input: 'input',
  Biksearch: 'biksearch',
  Svetofor: 'svetofor',
  Accordion: 'accordion',
  Slider: 'slider',
  Checkbox: 'checkbox',
  DatePicker: 'datepicker',
  CheckboxSelect: 'checkboxSelect',
  RadioSelect: 'radioSelect',
  Swiftsearch: 'swiftsearch',
  Separator: 'separator',
  FormArray: 'formarray',
  TextArea: 'textarea',
  RadioGroup: 'radioGroup',
  TimePicker: 'timePicker',
  DateTimePicker: 'dateTimePicker',
  Attachment: 'attachment',
  TabBar: 'tabBar',
  InfoMessage: 'infoMessage',
  Carousel: 'carousel',
} as const;
export type ComponentType = (typeof ComponentType)[keyof typeof ComponentType];

export interface SelectItem {
  readonly value: string;
  readonly caption: string;
  readonly description?: string;
}

export interface RadioGroupItem {
  readonly value: string;
  readonly label: string;
  readonly chosen: boolean;
}

/** An entry of a tab bar or a carousel. */
export interface CodedItem {
  readonly code: string;
  readonly caption?: string;
  /** Below the API address. */
  readonly imageUrl?: string;
}

interface CodedList {
  readonly items: readonly CodedItem[];
  readonly caption?: string;
  readonly selectedItem?: Pick<CodedItem, 'code'>;
}

/** A file of a form: picked by the customer, or one that the bank has stored with the document. */
export interface AttachedFile {
  readonly name: string;
  readonly file: File | StoredFile;
}

export interface StoredFile {
  readonly id?: string | number;
  readonly name?: string;
  readonly fileName?: string;
}

/** What a field is and how it looks. Whatever changes while it is shown is a signal. */
export interface FieldConfig {
  /** Its own, whatever its name. */
  readonly id: string;
  readonly field: { readonly name: string; readonly value?: unknown; readonly validators: readonly ValidatorFn[] };
  readonly component: { readonly type: ComponentType; readonly title: string; readonly tooltip?: string };
  readonly visual: {
    readonly cssClass?: string;
    readonly hideBySetting: WritableSignal<boolean>;
    /** It can be read, but not changed. */
    readonly visualDisabled: WritableSignal<boolean>;
    readonly mandatory: WritableSignal<boolean>;
    /** It is changed on the page itself. */
    readonly noOpeningModal: boolean;
    /** Whoever leaves it in the step editor asks the bank what follows from it. */
    readonly interactive: boolean;
  };
  readonly mask: { readonly TextMask?: InputMask; readonly stripMask?: boolean; readonly type?: 'amount' };
  readonly select: {
    readonly items: WritableSignal<readonly SelectItem[]>;
    /** Searches at the bank. */
    readonly filterFunction?: (text: string) => Promise<readonly SelectItem[]>;
  };
  readonly radioGroup: { readonly items: WritableSignal<readonly RadioGroupItem[]> };
  readonly attachment: { readonly fileAvailableExpansion?: string | readonly string[]; readonly fileMaxSize?: string };
  readonly tabs: CodedList;
  readonly carousel: CodedList;
  readonly infoMessage: { readonly htmlText?: string };
}

type Given = Pick<FieldConfig, 'component'> & {
  readonly name: string;
  readonly value?: unknown;
  readonly validators?: readonly ValidatorFn[];
  readonly visual?: {
    readonly hideBySetting?: boolean;
    readonly visualDisabled?: boolean;
    readonly mandatory?: boolean;
    readonly noOpeningModal?: boolean;
    readonly interactive?: boolean;
  };
  readonly options?: readonly SelectItem[];
  readonly filterFunction?: FieldConfig['select']['filterFunction'];
  readonly radios?: readonly RadioGroupItem[];
} & Partial<Pick<FieldConfig, 'attachment' | 'carousel' | 'infoMessage' | 'mask' | 'tabs'>>;

let count = 0;

export function fieldConfig({ name, value, validators = [], visual = {}, ...given }: Given): FieldConfig {
  return {
    id: `field-${++count}`,
    field: { name, value, validators },
    component: given.component,
    visual: {
      hideBySetting: signal(!!visual.hideBySetting),
      visualDisabled: signal(!!visual.visualDisabled),
      mandatory: signal(!!visual.mandatory),
      noOpeningModal: !!visual.noOpeningModal,
      interactive: !!visual.interactive,
    },
    mask: given.mask ?? {},
    select: { items: signal(given.options ?? []), filterFunction: given.filterFunction },
    radioGroup: { items: signal(given.radios ?? []) },
    attachment: given.attachment ?? {},
    tabs: given.tabs ?? { items: [] },
    carousel: given.carousel ?? { items: [] },
    infoMessage: given.infoMessage ?? {},
  };
}

/** A block of fields. Blocks of one name are copies of each other. */
export interface FieldGroup {
  readonly name: string;
  /** Number of the copy, from 0. */
  index: number;
  readonly visible: WritableSignal<boolean>;
  readonly config: readonly FieldConfig[];
  readonly formGroup: FormGroup;
}
