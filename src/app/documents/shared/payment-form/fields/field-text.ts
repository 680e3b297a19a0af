import { type InputMask, type TextMask, conformToMask } from '@app/core/utils/masks';
import { folded, removeSpaces, removeSpacesOrDots } from '@app/core/utils/text';
import type { PaymentFormField } from '@app/documents/payment-form.types';

/** The typed text as the form gets it. */
export function cleaned(text: string, field: PaymentFormField): string {
  if (field.removeSpacesOrDots) return removeSpacesOrDots(text);
  return field.removeSpaces ? removeSpaces(text) : text;
}

export function maskOf({ textMask }: Pick<PaymentFormField, 'textMask'>): TextMask | undefined {
  const mask: InputMask | TextMask | undefined = textMask();
  return mask && !('mask' in mask) ? { mask } : mask;
}

/** The text as the field's mask writes it. */
export function masked(text: string, field: Pick<PaymentFormField, 'textMask'>): string {
  const { mask = false, guide }: Partial<TextMask> = maskOf(field) ?? {};
  return text && mask ? conformToMask(text, mask, guide) : text;
}

export const beginsWith = (text: unknown, typed: string): boolean => folded(text).startsWith(folded(typed));
export const contains = (text: unknown, typed: string): boolean => folded(text).includes(folded(typed));
