import type { PaymentFormField } from '@app/documents/payment-form.types';

/** The fields that the step editor walks through. */
export const getFilteredFields = (fields: readonly PaymentFormField[]): PaymentFormField[] =>
  fields.filter((field) => !field.onlyMainForm() && !field.isHidden());

/** The step, from 1, at which a tapped field opens the editor: a composite at its first part. 0: it doesn't. */
export function stepOf(tapped: PaymentFormField, fields: readonly PaymentFormField[]): number {
  if (tapped.fakeDsbl()) return 0;
  const steps = getFilteredFields(fields);
  if (!tapped.onlyMainForm()) return steps.indexOf(tapped) + 1;
  const parts = (tapped.parts ?? []).map((part) => steps.findIndex(({ controlName }) => controlName === part));
  return (parts.find((place) => place >= 0) ?? -1) + 1;
}
