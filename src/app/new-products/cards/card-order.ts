import type { PaymentDetailItem } from '@app/core/utils/payment-details.types';
import type { ConfirmPaymentState } from '@app/documents/documents.types';
import { type PaymentFormField, paymentFormField } from '@app/documents/payment-form.types';
import type { OrderedDocument } from '@app/documents/shared/document-flow.types';
import { pickedName } from '@app/accounts/shared/picked-name';
import type { CardCost, CardFormData, CardOrderRequest, NewCardProduct } from './card.types';

/** What can be printed on a card: Latin letters, blanks and hyphens, in capitals. */
export const cardNameMask = (name: string): string =>
  name
    .replace(/[^a-z -]/gi, '')
    .slice(0, 30)
    .toUpperCase();

/** The bank's proposal as it can be printed. Nothing is left of one in Cyrillic, not even the hyphen of a double name. */
export const proposedCardName = (name: string): string => cardNameMask(name).replace(/^[ -]+|[ -]+$/g, '');

const urgency = [
  { value: false, caption: 'Стандартная' },
  { value: true, caption: 'Срочный выпуск' },
];

/** The rows of the order form, as the bank's settings ask for them. */
export function newCardFields(card: NewCardProduct, { settings, branches, prefill }: CardFormData): PaymentFormField[] {
  const info = (title: string, value: string | undefined): PaymentFormField =>
    paymentFormField({ type: 'additional-info', additionalInfo: [{ title, value }] });
  const name = paymentFormField({
    title: 'Имя на карте',
    type: 'input',
    controlName: 'cardSign',
    maxLength: 30,
    textMask: cardNameMask,
  });
  return [
    info('Наименование карты', card.caption),
    ...(settings.cardSign ? [settings.cardSignReadOnly ? info('Имя на карте', prefill.cardSign) : name] : []),
    paymentFormField({
      title: 'Офис получения карты',
      type: 'select',
      controlName: 'giveBranchId',
      options: branches.map(({ id, fullName }) => ({ value: id, caption: fullName })),
    }),
    ...(settings.secretWord
      ? [paymentFormField({ title: 'Кодовое слово', type: 'input', controlName: 'secretWord' })]
      : []),
    ...(settings.urgent
      ? [paymentFormField({ title: 'Срочность', type: 'select', controlName: 'urgent', options: urgency })]
      : []),
  ];
}

/** What the customer checks before he orders, and the order itself. */
export function prepareConfirmParams(
  card: NewCardProduct,
  request: CardOrderRequest,
  { commission, total }: Readonly<Record<'commission' | 'total', CardCost>>,
  { products, branches }: CardFormData,
  create: () => Promise<OrderedDocument>,
): ConfirmPaymentState {
  const { accId, cardSign, giveBranchId, secretWord, urgent } = request;
  const details: PaymentDetailItem[] = [
    { name: 'Название карты', value: card.caption },
    { name: 'Счет списания', value: pickedName(products.find(({ id }) => id === accId)) },
    { name: 'Имя на карте', value: cardSign ?? '' },
    { name: 'Офис получения карты', value: branches.find(({ id }) => id === giveBranchId)?.fullName },
    { name: 'Кодовое слово', value: '•'.repeat(secretWord?.length ?? 0) },
    { name: 'Срочность', value: urgency.find(({ value }) => value === urgent)?.caption },
    { name: 'Общая сумма комиссии', value: commission.amount, currencyCode: commission.currency },
  ];
  return {
    title: card.isVirtualCard ? 'Выпуск карты' : 'Заказ карты',
    details: details.filter(({ value }) => value),
    // The "c" of its second word is Latin: the text is agreed letter by letter.
    totalAmount: { name: 'Итого cумма списания', value: total.amount, currencyCode: total.currency },
    params: request,
    create,
    confirmText: 'Оформить',
    successTitle: 'Заявка оформлена!',
    successMessage: 'В ближайшее время с вами свяжутся',
    successSendText: 'Отправить на почту',
    successSendOnly: true,
    successRedirect: 'home',
  };
}
