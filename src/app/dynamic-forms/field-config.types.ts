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
  /** The second line; for a product, its balance. */
  readonly description?: string;
  /** For a product, its currency. */
  readonly additionalDescription?: string;
  /** Markup, shown in place of the caption once the entry is chosen. */
  readonly additionalCaption?: string;
  /** The number of an account or a card. */
  readonly number?: string;
  /** Escaped characters, shown beside the caption. */
  readonly unicode?: string;
}

export interface RadioGroupItem {
  readonly value: string;
  readonly label: string;
  readonly chosen: boolean;
}

/** What a field tells its form. */
export interface FormEvent {
  readonly eventType: 'focus' | 'blur' | 'resetInput' | 'enter-key' | 'button-click';
  readonly fieldName: string;
  /** When an autocomplete loses the focus: whether its text fits no entry. */
  readonly data?: unknown;
}

/** An entry of a tab bar or a carousel. */
export interface CodedItem {
  readonly code: string;
  readonly caption?: string;
  readonly description?: string;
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
  readonly file: Blob | StoredFile;
}

interface StoredFile {
  readonly id?: string | number;
  readonly name?: string;
  readonly fileName?: string;
}

/** A line under an input. */
interface FieldHint {
  readonly text: string;
  /** A style class; "error" is known. */
  readonly type?: string;
}

export interface MultiSelectSettings {
  readonly items?: readonly {
    readonly caption: string;
    readonly value: string | number;
    readonly chosen?: boolean;
    readonly count?: number;
  }[];
  /** An entry for "all of them" before the others. */
  readonly firstItem?: { readonly name?: string; readonly chosen?: boolean };
  readonly labelWhenNothingChosen?: string;
}

/** The control of a field, as it is built. */
export interface FieldControl {
  readonly name: string;
  readonly value?: unknown;
  readonly disabled?: boolean;
  readonly validators: readonly ValidatorFn[];
}

interface FieldLook {
  readonly inputClass?: string;
  /** In percent, where the form has rows. */
  readonly width?: number;
  readonly icon?: string;
  /** The last day of a calendar. */
  readonly maxDate?: Date | string;
  readonly order?: number;
  readonly orderInLine?: number;
  /** The field is changed on the page itself, not in the step editor. */
  readonly noOpeningModal?: boolean;
  /** Leaving the field in the step editor asks the bank for a recalculation. */
  readonly interactive?: boolean;
}

interface FieldFlags<Flag> {
  /** Collapsed, in the web layouts. */
  readonly hide: Flag;
  /** Not shown at all, and no step of the editor. */
  readonly hideBySetting: Flag;
  /** It can be read, but not changed. */
  readonly visualDisabled: Flag;
  readonly mandatory: Flag;
  /** An input has a button that empties it. */
  readonly close: Flag;
}

/** What a field is and how it looks. Whatever changes while it is shown is a signal. */
export interface FieldConfig {
  /** Unique, also among fields of the same name. */
  readonly id: string;
  readonly field: FieldControl;
  readonly component: {
    readonly type: ComponentType;
    readonly title?: string;
    readonly titlePrefix?: string;
    readonly subTitle?: string;
    readonly placeholder?: string;
    readonly tooltip?: string;
    readonly inputType?: string;
    readonly maxlength?: number;
    readonly minlength?: number;
    readonly formArrayFields?: readonly FieldConfig[];
  };
  readonly visual: FieldLook &
    FieldFlags<WritableSignal<boolean>> & {
      /** Width and style classes of the cell. */
      readonly cssClass: WritableSignal<string>;
    };
  readonly mask: {
    readonly TextMask?: InputMask;
    /** The form gets the text without what the mask adds. */
    readonly stripMask?: boolean;
    /** The form gets the text without blanks, and with a point for its comma. */
    readonly type?: 'amount';
    /** Stays when the mask is stripped. */
    readonly decimalSymbol?: string;
  };
  /** What a typed key must match. */
  readonly filter: { readonly textFilter?: RegExp | string };
  readonly hint: WritableSignal<FieldHint | undefined>;
  readonly select: {
    readonly items: WritableSignal<readonly SelectItem[]>;
    /** The member of an entry in which the web autocomplete searches. */
    readonly filterBy?: string;
    /** Searches at the bank. */
    readonly filterFunction?: (text: string) => Promise<readonly SelectItem[]>;
  };
  readonly radioGroup: { readonly items: WritableSignal<readonly RadioGroupItem[]> };
  readonly multiSelect: MultiSelectSettings;
  readonly slider: { readonly steps?: readonly number[] };
  readonly attachment: {
    readonly fileAvailableExpansion?: string | readonly string[];
    /** In kilobytes. */
    readonly fileMaxSize?: string | number;
    /** What the bank has stored. They go into the control when the form is built. */
    readonly files?: StoredFile | readonly StoredFile[];
    /** The height of the web field's box, in pixels. */
    readonly height?: string | number;
  };
  readonly tabs: CodedParts;
  readonly carousel: CodedParts;
  readonly infoMessage: { readonly htmlText?: string };
  /** The field's element on the page. */
  nativeElement?: HTMLElement;
}

type CodedParts = Omit<CodedList, 'items'> & { readonly items: WritableSignal<readonly CodedItem[]> };

/** A configuration in plain values. */
export interface FieldSetup
  extends
    Pick<FieldConfig, 'component'>,
    Partial<Pick<FieldConfig, 'attachment' | 'filter' | 'infoMessage' | 'mask' | 'multiSelect' | 'slider'>>,
    Partial<FieldControl>,
    Omit<FieldConfig['select'], 'items'> {
  readonly name: string;
  readonly visual?: FieldLook & Partial<FieldFlags<boolean>> & { readonly cssClass?: string };
  readonly hint?: FieldHint;
  /** The entries of a select or an autocomplete. */
  readonly options?: readonly SelectItem[];
  readonly radios?: readonly RadioGroupItem[];
  readonly tabs?: CodedList;
  readonly carousel?: CodedList;
}

let count = 0;

const codedParts = (list?: CodedList): CodedParts => ({ ...list, items: signal(list?.items ?? []) });

export function fieldConfig({
  name,
  value,
  disabled,
  validators = [],
  visual = {},
  ...given
}: FieldSetup): FieldConfig {
  return {
    id: `field-${++count}`,
    field: { name, value, disabled, validators },
    component: given.component,
    visual: {
      ...visual,
      hide: signal(!!visual.hide),
      hideBySetting: signal(!!visual.hideBySetting),
      visualDisabled: signal(!!visual.visualDisabled),
      mandatory: signal(!!visual.mandatory),
      close: signal(!!visual.close),
      cssClass: signal(visual.cssClass ?? ''),
    },
    mask: given.mask ?? {},
    filter: given.filter ?? {},
    hint: signal(given.hint),
    select: { items: signal(given.options ?? []), filterBy: given.filterBy, filterFunction: given.filterFunction },
    radioGroup: { items: signal(given.radios ?? []) },
    multiSelect: given.multiSelect ?? {},
    slider: given.slider ?? {},
    attachment: given.attachment ?? {},
    tabs: codedParts(given.tabs),
    carousel: codedParts(given.carousel),
    infoMessage: given.infoMessage ?? {},
  };
}

/** What a form shows: its fields one after the other, or in rows. */
export type FormDescription = readonly FieldConfig[] | { readonly rows: readonly (readonly FieldConfig[])[] };

/** A block of fields. Blocks of one name are copies of each other. */
export interface FieldGroup {
  readonly name: string;
  /** Number of the copy, from 0. */
  index: number;
  readonly visible: WritableSignal<boolean>;
  readonly config: readonly FieldConfig[];
  readonly formGroup: FormGroup;
}
