import { conformToMask, isDecimal, masks, withComma } from '@app/core/utils/masks';
import type { PaymentFormField } from '@app/documents/payment-form.types';
import { formatMoney } from '@app/shared/pipes/formats';
import { maskOf, masked } from './fields/field-text';
import { optionsOf } from './options';

/** What the form's column shows of a field's value. */
export function shownText(field: PaymentFormField, value: unknown): string {
  const text = String(value ?? '');
  switch (field.type) {
    case 'invert-list':
    case 'invert-list-virtual-scroll':
      return captionOf(field, text) ?? '';
    case 'select':
      return (field.selectedTextValue ? undefined : captionOf(field, text)) ?? text;
    case 'p2p':
      return value && typeof value === 'object' && 'description' in value ? cardText(value) : text;
    case 'autocomplete':
      return field.options() ? masked(text, field) || callingCode(field) : '';
    case 'amount':
      return text && formatMoney(text);
    case 'password':
      return '•'.repeat(text.length);
    case 'input':
    case 'textarea':
    case 'list':
    case 'bik':
      return isDecimal(maskOf(field)?.mask) ? withComma(masked(text, field)) : masked(text, field);
    case 'title':
    case 'products-slider':
    case 'checkbox':
    case 'multipick':
    case 'additional-info':
      return '';
  }
}

/** Who doesn't see the chosen country's code would type it himself. */
const callingCode = (field: PaymentFormField): string =>
  field.fieldType() === 'otherCountryPhone' ? `+${field.codeE164() ?? '7'}` : '';

/** A scanned number comes without its blanks. */
const cardText = ({ bin, description }: { bin?: unknown; description: unknown }): string =>
  bin === '0' ? conformToMask(String(description), masks.card19) : String(description);

const captionOf = (field: PaymentFormField, value: string): string | undefined =>
  optionsOf(field).find((option) => String(option.value) === value)?.caption;
