/** Documents of the Faster Payments System. */
export const sbpDocTypes: readonly string[] = [
  'doc_sbp_transferbyphone',
  'incoming_transfer_sbp',
  'doc_sbp_transfer_pull',
  'doc_sbp_request_pull',
  'doc_sbp_transferbyqrcode',
  'doc_sbp_refundbyqrcode',
  'doc_sbp_set_pull_banks',
  'doc_sbp_setdefaultbank',
  'request_sbp_joining_acc',
  'request_sbp_connect',
  'doc_invoice_sbp',
  'doc_invoice_qr_sbp',
  'outgoing_dispute_sbp',
  'incoming_dispute_sbp',
  'refund_cashback_sbp',
  'incoming_cashback_sbp',
  'request_sbp_link_pay',
  'doc_sbp_del_defaultbank',
];

/** The types of fast payments that bring money in. */
export const sbpIncomingDocTypes: readonly string[] = [
  'doc_sbp_request_pull',
  'incoming_transfer_sbp',
  'doc_sbp_refundbyqrcode',
  'incoming_cashback_sbp',
];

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
