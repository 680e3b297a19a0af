import { type WritableSignal, signal } from '@angular/core';
import type { InputMask, TextMask } from '@app/core/utils/masks';
import type { ShortProductCard } from '@app/accounts/products.types';
import type { Subject } from 'rxjs';

type PaymentFormFieldType =
  | 'input'
  | 'password'
  | 'textarea'
  | 'amount'
  | 'select'
  | 'list'
  | 'bik'
  | 'p2p'
  | 'invert-list'
  | 'invert-list-virtual-scroll'
  | 'autocomplete'
  | 'multipick'
  | 'checkbox'
  | 'title'
  | 'products-slider'
  | 'additional-info';

/** One choice of a list-like field. */
export interface PaymentFormOption {
  /** What the control holds. */
  value?: string | number | boolean;
  /** What the customer reads. */
  caption?: string;
  /** Shown and searched in place of the value: "+375" of a country. */
  displayValue?: string;
  /** A contact's number, digits only. */
  searchValue?: string;
  /** A contact's names in lower case, without blanks. */
  searchText?: string;
  /** A value for the screen's own use; the form doesn't read it. */
  returnValue?: string;
  /** Tells apart options of one value: an organisation and its branches have the same INN. */
  id?: string;
  /** Called for a suggestion whose row was tapped, once the control holds its value. */
  onPick?: () => void;
}

/** How the picked options of a multi-pick field are listed: one direction for each property. */
export interface OptionsSorting {
  fields: string[];
  orders: ('asc' | 'desc')[];
}

interface InfoRow {
  title: string;
  value?: string;
}

/** What is settled when the screen makes the field. */
interface Fixed {
  /** Absent only on headings. */
  controlName?: string;
  type: PaymentFormFieldType;
  optionsSorting?: OptionsSorting;
  numberKeyboard?: boolean;
  /** The digits come with a decimal mark. */
  decimalKeyboard?: boolean;
  /** The control gets the text without white space; the customer still sees the mask. */
  removeSpaces?: boolean;
  removeSpacesOrDots?: boolean;
  /** Only a step of the editor: a part of a composite field. */
  onlyModalForm?: boolean;
  /** Control names of the fields this one is put together from; a tap opens the first. */
  parts?: string[];
  /** Offers the card scanner. The text is the colour style of the camera. */
  cardScan?: string;
  icon?: string;
  /** The control's own value is shown in place of the option's caption. */
  selectedTextValue?: boolean;
  /** A password can be made visible. */
  dynamicPassword?: boolean;
  /** The editor notes that a commission will be worked out later. */
  isCommission?: boolean;
  /** Property of the options that the typed text is compared with; "value" when absent. */
  filterBy?: string;
  /** The screen filters the options itself. */
  isCustomFilter?: boolean;
  /** The typed text may stand anywhere in the option, and no value is shown below the caption. */
  noValueStringForItem?: boolean;
  /** Most options shown at once; 15 when absent. */
  listLength?: number;
  notMaskOptions?: boolean;
  /** What is typed counts only if it is one of the options. */
  onlyOptions?: boolean;
  /** The editor opens with all options, whatever the field holds. */
  fullListWhenOpen?: boolean;
  /** Hears of each number picked for another country's phone. */
  selectOption$?: Subject<string>;
  /**
   * While another country is chosen: the calling code for eleven digits that begin with 7 or 8, else their first digit.
   */
  russianCodeOf?: (digits: string) => string;
  cssClass?: string;
}

/** What the screen may change while the field is shown. */
interface Changing {
  title: string;
  options: readonly (string | PaymentFormOption)[] | undefined;
  textMask: InputMask | TextMask | undefined;
  maxLength: number | undefined;
  tip: string | undefined;
  error: string | undefined;
  /** Read-only: shown, but neither opened nor a step that the editor stops at. */
  fakeDsbl: boolean;
  isHidden: boolean;
  /** Edited on the screen itself, where its control allows, and never a step of the editor. */
  onlyMainForm: boolean;
  /** Rows below the field: the bank that belongs to a BIK. */
  additionalInfo: readonly InfoRow[] | undefined;
  /** A line above the control. */
  value: string | undefined;
  products: readonly ShortProductCard[];
  /** The product that comes first. */
  id: string | undefined;
  /** Stands in place of the products' own numbers. */
  cardNumberAlias: string | undefined;
  fieldType: 'phone' | 'otherCountryPhone' | 'otherCountryCode' | undefined;
  /** Calling code of the numbers, digits only; "7" when absent. */
  codeE164: string | undefined;
}

/** A field as a screen describes it. */
export type PaymentFormFieldSetup = Fixed & Partial<Changing>;

/**
 * One field of a payment form. The screen makes it with `paymentFormField`, keeps it and changes it through its signals;
 * the form and an open step editor follow at once.
 */
export type PaymentFormField = Readonly<Fixed> & { readonly [Key in keyof Changing]: WritableSignal<Changing[Key]> };

/** The field types that the step editor never edits. */
const onTheScreenOnly = new Set<PaymentFormFieldType>(['title', 'products-slider', 'checkbox', 'additional-info']);

/** Numbers of cards and accounts get the digit keyboard without being asked. */
const numbers = ['cardNumber', 'accNumber'];

export function paymentFormField(setup: PaymentFormFieldSetup): PaymentFormField {
  return {
    ...setup,
    numberKeyboard: setup.numberKeyboard || numbers.includes(setup.controlName ?? ''),
    title: signal(setup.title ?? ''),
    options: signal(setup.options),
    textMask: signal(setup.textMask),
    maxLength: signal(setup.maxLength),
    tip: signal(setup.tip),
    error: signal(setup.error),
    fakeDsbl: signal(setup.fakeDsbl ?? false),
    isHidden: signal(setup.isHidden ?? false),
    onlyMainForm: signal(setup.onlyMainForm ?? onTheScreenOnly.has(setup.type)),
    additionalInfo: signal(setup.additionalInfo),
    value: signal(setup.value),
    products: signal(setup.products ?? []),
    id: signal(setup.id),
    cardNumberAlias: signal(setup.cardNumberAlias),
    fieldType: signal(setup.fieldType),
    codeE164: signal(setup.codeE164),
  };
}

/** How the step editor was left. */
export const ModalPaymentFormResult = {
  /** The customer is done: the screen may go on. */
  COMPLETE: 'complete',
  /** The field in view was emptied. */
  CLEAR: 'clear',
  CLOSE: 'close',
} as const;
export type ModalPaymentFormResult = (typeof ModalPaymentFormResult)[keyof typeof ModalPaymentFormResult];
