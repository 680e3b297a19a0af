import { currencySymbol } from '@app/core/utils/currencies';
import { dateYYYYMMDD } from '@app/core/utils/dates';
import { conformToMask, masks } from '@app/core/utils/masks';
import { readDecimal, sameCurrency } from '@app/core/utils/money';
import { removePhoneChars } from '@app/core/utils/text';
import type { PaymentDetailItem } from '@app/core/utils/payment-details.types';
import type { ConfirmPaymentState } from '@app/documents/documents.types';
import type { OrderedDocument } from '@app/documents/shared/document-flow.types';
import type { ShortProductCard } from '@app/accounts/products.types';
import { pickedName } from '@app/accounts/shared/picked-name';
import type {
  AdditionalCardDocType,
  AdditionalCardPrefill,
  AdditionalCardProgramme,
  BankBranch,
} from './additional-card.types';
import type { ThirdPerson } from './third-person';

export interface CardOrder {
  mainCardId: string;
  /** The fields that travel as they are. */
  form: object;
  /** Absent when the customer orders for himself. */
  person?: ThirdPerson;
  nameOnCard?: string;
  commission: AdditionalCardPrefill;
  /** What was chosen by the ids in the forms. */
  programme?: AdditionalCardProgramme;
  account?: ShortProductCard;
  branch?: BankBranch;
  docType?: AdditionalCardDocType;
}

/** What the customer checks before he orders the card, and the request itself. */
export function confirmState(
  order: CardOrder,
  create: (body: object) => Promise<OrderedDocument>,
): ConfirmPaymentState {
  const { person, commission, account } = order;
  const params = requestBody(order);
  return {
    title: 'Заказ карты',
    create: () => create(params),
    params,
    details: [...(person ? personDetails(person, order.docType) : []), ...cardDetails(order)],
    totalAmount: {
      name: 'Итого к списанию',
      value: commission.payAmount,
      currencyCode: currencySymbol(account?.currencyCode),
    },
    successTitle: 'Заявка оформлена!',
    successMessage: 'В ближайшее время с вами свяжутся',
    successSendText: 'Отправить на почту',
    successSendOnly: true,
  };
}

function requestBody({ mainCardId, form, person, nameOnCard }: CardOrder): object {
  const body = { ...form, ...(person && personBody(person, nameOnCard)), mainCardAccId: mainCardId };
  const filled = Object.entries(body).filter(([, value]) => value !== null && value !== undefined);
  return { ...Object.fromEntries(filled), forThirdPerson: !!person };
}

const personBody = (person: ThirdPerson, nameOnCard: string | undefined): object => ({
  ...person,
  thirdPersonResident: person.thirdPersonResident && person.thirdPersonResident === 'true',
  thirdPersonPhone: removePhoneChars(person.thirdPersonPhone),
  thirdPersonBirthdate: person.thirdPersonBirthdate && dateYYYYMMDD(person.thirdPersonBirthdate),
  thirdPersonDocdate: person.thirdPersonDocdate && dateYYYYMMDD(person.thirdPersonDocdate),
  thirdPersonDocorgancode: person.thirdPersonDocorgancode || undefined,
  thirdPersonCardSign: nameOnCard,
});

function personDetails(person: ThirdPerson, docType: AdditionalCardDocType | undefined): PaymentDetailItem[] {
  return [
    { name: 'Данные держателя карты', info: true },
    { name: 'Резидент', value: person.thirdPersonResident === 'true' ? 'Да' : 'Нет' },
    { name: 'Фамилия', value: person.thirdPersonFirstname },
    { name: 'Имя', value: person.thirdPersonSecondname },
    { name: 'Отчество', value: person.thirdPersonLastname },
    { name: 'Телефон', value: conformToMask(person.thirdPersonPhone ?? '', masks.phone) },
    { name: 'Адрес регистрации', value: person.thirdPersonRegAddress },
    { name: 'Документ', info: true },
    { name: 'Дата рождения', value: person.thirdPersonBirthdate },
    { name: 'Место рождения', value: person.thirdPersonBirthplace },
    { name: 'Документ', value: docType?.description },
    { name: 'Серия', value: person.thirdPersonDocser },
    { name: 'Номер', value: person.thirdPersonDocnum },
    { name: 'Дата выдачи', value: person.thirdPersonDocdate },
    { name: 'Кем выдан', value: person.thirdPersonDocorgan },
    { name: 'Код подразделения', value: person.thirdPersonDocorgancode },
    { name: 'О карте', info: true },
  ];
}

function cardDetails({ programme, account, nameOnCard, branch, commission }: CardOrder): PaymentDetailItem[] {
  return [
    { name: 'Карточный продукт', value: programme?.caption },
    { name: 'Счет списания', value: pickedName(account) },
    { name: 'Имя на карте', value: nameOnCard },
    { name: 'Офис получения карты', value: branch?.fullName },
    // The code word is hidden from anyone looking over the customer's shoulder.
    { name: 'Кодовое слово', value: '••••••' },
    ...(commission.amount
      ? [{ name: 'Общая сумма комиссии', value: commission.amount, currencyCode: commission.progCommCurrCode }]
      : []),
  ];
}

const decimals = new Intl.NumberFormat('ru', { minimumFractionDigits: 1, maximumFractionDigits: 2 });

/** "1 $ = 79,45 ₽": with rubles on one side they stand at the right. Nothing within one currency, or without a rate. */
export function costRateLine(
  { currScale, currRate, progCommCurrCode }: AdditionalCardPrefill,
  account: string | undefined,
  card: string | undefined,
): string | undefined {
  if (!currScale || !currRate || sameCurrency(account, card)) return undefined;
  const ofAccount = (amount: string): string => `${amount}\u00a0${currencySymbol(account)}`;
  const ofCard = (amount: string): string => `${amount}\u00a0${currencySymbol(card)}`;
  const counted = (amount: string): string => decimals.format(readDecimal(amount));
  if (sameCurrency(account, '810')) return `${ofCard(currRate)} = ${ofAccount(counted(currScale))}`;
  const rate = sameCurrency(progCommCurrCode, '810') ? counted(currRate) : currRate;
  return `${ofAccount(currScale)} = ${ofCard(rate)}`;
}
