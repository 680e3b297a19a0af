/** What a product costs, by its type. */
export const tariffs: Record<string, { label: string; value: string }[]> = {
  card: [
    { label: 'Обслуживание', value: '0 ₽ в месяц' },
    { label: 'Снятие наличных в банкоматах банка', value: 'Без комиссии' },
    { label: 'Снятие наличных в других банкоматах', value: '1%, не меньше 99 ₽' },
    { label: 'SMS-информирование', value: '59 ₽ в месяц' },
  ],
  account: [{ label: 'Ведение счёта', value: 'Без комиссии' }],
};
