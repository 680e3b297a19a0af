/** Icons by the bank's names of the categories. */
export const spendingCategories: Readonly<Partial<Record<string, string>>> = {
  Продукты: 'deposit',
  'Красота и здоровье': 'heart',
  'Автомобили и транспорт': 'car',
  'Рестораны, кафе, бары': 'bar',
  'Отдых и путешествия': 'airplane',
  'Внесение наличных': 'logo',
  'Снятие наличных': 'logo',
  Госуслуги: 'gis',
  Покупки: 'cart',
  Доходы: 'credit',
  Услуги: 'account',
  'Комиссия банка': 'logo',
  'Банковские услуги': 'logo',
  'Операции в Интернет Банке': 'logo',
  Переводы: 'logo',
};

/** Colours for the slices to which the bank has given none. */
export const colors = [
  '#e84b30',
  '#ffd432',
  '#8d07e9',
  '#2eb9ff',
  '#22a053',
  '#d13076',
  '#ef562d',
  '#d1af94',
  '#5587a2',
  '#88b14b',
  '#f6d258',
  '#ec6b37',
  '#009a50',
] as const;
