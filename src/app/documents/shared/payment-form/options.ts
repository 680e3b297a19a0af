import type { OptionsSorting, PaymentFormField, PaymentFormOption } from '@app/documents/payment-form.types';

export type OptionValue = string | number | boolean;

/** Options may be plain texts, or have no name: then the customer reads what the form holds. */
export const optionsOf = ({ options }: Pick<PaymentFormField, 'options'>): readonly PaymentFormOption[] =>
  (options() ?? []).map((option) => {
    if (typeof option === 'string') return { value: option, caption: option };
    return option.caption ? option : { ...option, caption: String(option.value ?? '') };
  });

/** The options ordered by several keys; equal ones keep their order. */
export function sortOptions<T extends PaymentFormOption>(options: readonly T[], sorting?: OptionsSorting): T[] {
  if (!sorting) return [...options];
  return options.toSorted((a, b) => {
    for (const [place, field] of sorting.fields.entries()) {
      const order = byValue.compare(textOf(a, field), textOf(b, field));
      if (order) return sorting.orders[place] === 'desc' ? -order : order;
    }
    return 0;
  });
}

const byValue = new Intl.Collator('ru', { numeric: true });
const textOf = (option: PaymentFormOption, field: string): string =>
  String(option[field as keyof PaymentFormOption] ?? '');
