import { formatDateStringDMYHM, readStamp } from '@app/core/utils/dates';
import { getStatusHighlight } from '@app/core/utils/document-status';
import { titleCaseWord } from '@app/core/utils/text';
import { getArray } from '@app/core/utils/values';
import {
  amountTitle,
  buildInfoItems,
  gisInvoiceResultFields,
  infoText,
  qrSbpInvoiceResultFields,
  rawInfoValue,
} from '@app/gis/shared/info-items';
import { repaymentTypeOptions } from '@app/new-products/shared/repayment-credit.service';
import type { Product } from '@app/products/products.types';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';
import { formatMoney } from '@app/shared/pipes/formats';
import type { Operation } from '../operations.types';

/** A document as the bank displays it. */
export type DisplayedDocument = Readonly<Partial<Record<string, string>>>;

interface Context {
  readonly products: readonly Product[];
  readonly operation: Operation;
}

type Row = (document: DisplayedDocument, context: Context) => InfoListItem;
type Currency = (document: DisplayedDocument) => string | undefined;

const byCode: Currency = ({ currCode }) => currCode;
const byAccount: Currency = ({ accCurr }) => accCurr;
const byLetters: Currency = ({ currIsoCode }) => currIsoCode || 'RUR';
const rubles: Currency = () => '₽';

const first = (document: DisplayedDocument, keys: readonly string[]): string | undefined =>
  keys.map((key) => document[key]).find(Boolean);

/** The first of the fields that is set. */
const text =
  (title: string, ...keys: string[]): Row =>
  (document) => ({ title, value: first(document, keys) });

const made =
  (title: string, value: (document: DisplayedDocument, context: Context) => string | undefined): Row =>
  (document, context) => ({ title, value: value(document, context) });

const amount =
  (title: string, key = 'amount', currency = byCode): Row =>
  (document) => ({ title, value: document[key], amount: true, currencyCode: currency(document) });

const phone =
  (title: string, key = 'corrPhone', withCountry = false): Row =>
  (document) => ({ title, value: document[key], phone: true, ...(withCountry && { document }) });

const stampText = (stamp?: string): string =>
  String(formatDateStringDMYHM(readStamp(stamp) ?? stamp ?? '', false, ','));

const moment = (title: string, ...keys: string[]): Row => made(title, (document) => stampText(first(document, keys)));

const date =
  (title: string, key: string): Row =>
  (document) => ({ title, value: infoText(document[key], 'date') });

const percent = (title: string, key: string): Row => made(title, ({ [key]: value }) => value && `${value}%`);

const withSymbol = (sum?: string, currency?: string): string | undefined =>
  sum && currency && formatMoney(sum, currency);

/** An amount with the currency that another field names. */
const money = (title: string, key: string, currency = 'accCurrIso'): Row =>
  made(title, (document) => withSymbol(document[key], document[currency]));

/** A card by its own number, not by that of its account. */
const cardOrAccount = (title: string, key: string): Row =>
  made(title, ({ [key]: number }, { products }) => {
    const card = products.find((product) => product.productType === 'card' && product.number === number);
    return card?.formattedNumber ?? number;
  });

const sbp: Row = () => ({ title: 'sbp', value: 'sbp' });
const status: Row = ({ status, statusCaption = '' }) => ({
  title: 'Статус',
  value: titleCaseWord(statusCaption),
  class: getStatusHighlight(status),
});
const plainStatus = text('Статус', 'statusCaption');
const refusal = text('Причина отказа', 'declineInfo');
const operationId = text('Идентификатор операции', 'sbpFpMessageId');

const shop: readonly Row[] = [
  text('Код страны ТСП', 'merchantCountryCode'),
  text('Город фактического адреса ТСП', 'merchantCity'),
  text('Государственный номер налогоплательщика (ИНН ТСП)', 'merchantInn'),
  text('Ссылка на сайт ТСП', 'merchantUrl'),
];

const rubleAmounts = [
  money('Сумма', 'amount'),
  money('Сумма комиссии', 'comissionAmount'),
  text('Назначение платежа', 'description'),
];
const recipientAccount = ['corrPanCardNumberMasked', 'corrAccDisplayFull', 'corrCardNumber', 'corrAccNumber'];
const currencyAmounts = [
  money('Сумма списания', 'payAmount'),
  money('Сумма комиссии', 'commissionAmount'),
  text('Назначение платежа', 'description'),
];

const currencies: Readonly<Partial<Record<string, string>>> = {
  RUB: 'Российский рубль',
  RUR: 'Российский рубль',
  USD: 'Доллар',
  EUR: 'Евро',
};

/** The rows of each kind of document, by the key under which the bank displays it. */
const models: Readonly<Partial<Record<string, readonly Row[] | ((document: DisplayedDocument) => readonly Row[])>>> = {
  selfFreeDocument: ({ payAmount, amount }) => [
    moment('Дата документа', 'changeStamp'),
    cardOrAccount('Счет / карта списания', 'accNumber'),
    ...(payAmount === amount ? [] : [money('Сумма списания', 'payAmount')]),
    cardOrAccount('Счет / карта зачисления', 'corrAccNumber'),
    money('Сумма зачисления', 'amount', 'corrAccCurrIso'),
    made('Сумма комиссии', ({ comissionAmount, corrAccCurrIso }) => withSymbol(comissionAmount || '0', corrAccCurrIso)),
    made('Итоговая сумма', ({ amountAll, amount, corrAccCurrIso }) => withSymbol(amountAll || amount, corrAccCurrIso)),
    plainStatus,
  ],
  payTransferRurDocument: ({ corrDirection }) =>
    String(corrDirection) === '1'
      ? [
          text('Получатель', 'corrFullname'),
          text('ИНН', 'corrInn'),
          text('КПП', 'corrKpp'),
          text('Счет получателя', ...recipientAccount),
          text('БИК получателя', 'corrBankBik'),
          text('Банк получателя', 'corrBankName'),
          ...rubleAmounts,
        ]
      : [text('Получатель', 'corrFullname'), text('Счет / карта получателя', ...recipientAccount), ...rubleAmounts],
  payTransferCurrDocument: ({ corrDirection, amount, payAmount }) =>
    String(corrDirection) === '1'
      ? [
          text('Получатель', 'corrFullname'),
          text('IBAN получателя', 'corrIban'),
          text('Банк получателя', 'corrBankName'),
          text('SWIFT банка', 'corrBankSwift'),
          text('Банк-посредник', 'intermediaryBankName'),
          text('SWIFT банка', 'intermediaryBankSwift'),
          ...(amount === payAmount ? [] : [money('Сумма перевода', 'amount', 'currCodeIso')]),
          ...currencyAmounts,
        ]
      : [
          text('Получатель', 'corrFullname'),
          text('ИНН', 'corrInn'),
          text('Счет / карта получателя', 'corrCardNumber', 'corrAccNumber'),
          ...currencyAmounts,
        ],
  paymentServiceDocument: ({ additionalData }) => {
    const { list } = (additionalData ?? {}) as { list?: InfoListItem[] };
    const fields = getArray(list as readonly { caption: string; value: string }[] | undefined);
    return [
      text('Счет / карта списания', 'accNumber'),
      date('Дата операции', 'docDate'),
      text('Сумма', 'amount'),
      money('Сумма комиссии', 'comissionAmount'),
      money('Общая сумма', 'amountAll'),
      text('Услуга', 'serviceName'),
      ...(list ? fields.map(({ caption, value }) => made(caption, () => value)) : [text('Номер л/с', 'number')]),
      text('Номер документа', 'docNumber'),
      plainStatus,
    ];
  },
  transferByPhoneSbpDocument: [
    sbp,
    made('Название документа', () => 'Перевод по номеру телефона'),
    text('Счет списания', 'accNumber'),
    text('Код страны', 'countryName'),
    phone('Номер телефона получателя', 'corrPhone', true),
    text('Получатель', 'corrPam'),
    text('Банк получателя', 'corrBankName'),
    amount('Сумма перевода'),
    text('Сообщение получателю перевода', 'sbpComment'),
    amount('Сумма комиссии', 'comissionAmount'),
    amount('Итого с учетом комиссии', 'amountAll'),
    operationId,
    moment('Дата перевода', 'registerStamp'),
    status,
    refusal,
  ],
  sbpIncomingTransferDocument: [
    sbp,
    made('Название документа', () => 'Входящий перевод по номеру телефона'),
    text('Счет зачисления', 'recipientAccount'),
    phone('Идентификатор отправителя', 'senderId'),
    text('Отправитель', 'senderPam'),
    text('Банк отправителя', 'senderBankName'),
    amount('Сумма перевода'),
    text('Комментарий', 'commentPay'),
    text('Идентификатор операции', 'fastpaymentMessageId'),
    moment('Дата перевода', 'createStamp'),
    (document, context) => ({ ...status(document, context), class: 'success' }),
    refusal,
  ],
  sbpRequestPullDocument: [
    sbp,
    text('Счет зачисления', 'accNumber'),
    phone('Идентификатор отправителя'),
    text('Отправитель', 'corrPam'),
    text('Банк отправителя', 'sbpReceiverBankName'),
    amount('Сумма перевода', 'amount', byLetters),
    text('Идентификатор операции', 'sbpTransferFpMessageId'),
    text('Комментарий', 'sbpComment'),
    moment('Дата перевода', 'executeStamp', 'registerStamp'),
    status,
    refusal,
  ],
  sbpTransferPullDocument: [
    sbp,
    text('Счет списания', 'accNumber'),
    phone('Номер телефона получателя'),
    text('Получатель', 'corrPam'),
    text('Банк получателя', 'sbpReceiverBankName'),
    amount('Сумма перевода', 'amount', rubles),
    text('Сообщение получателю перевода', 'sbpComment'),
    amount('Сумма комиссии', 'commissionAmount', rubles),
    amount('Итого с учетом комиссии', 'amountAll', rubles),
    operationId,
    moment('Дата перевода', 'executeStamp', 'registerStamp'),
    status,
    refusal,
  ],
  sbpTransferByQrCodeDocument: [
    sbp,
    text('Наименование подписки', 'subscriptionName'),
    text('Счёт списания', 'accNumber'),
    text('Наименование ЮЛ', 'corrFullname'),
    ...shop,
    text('Получатель', 'corrBrandname'),
    text('Банк получателя', 'corrBankName'),
    amount('Сумма платежа'),
    text('Назначение платежа', 'description'),
    amount('Комиссия', 'comissionAmount'),
    amount('Итого с учётом комиссии', 'amountAll'),
    moment('Дата операции', 'registerStamp'),
    operationId,
    status,
  ],
  sbpRefundByQrCodeDocument: [
    sbp,
    text('Счёт зачисления', 'accNumber'),
    text('Наименование ЮЛ', 'corrFullname'),
    text('Отправитель (магазин)', 'corrBrandname'),
    text('Банк отправителя', 'corrBankName'),
    amount('Сумма платежа'),
    text('Назначение платежа', 'description'),
    amount('Комиссия', 'comissionAmount'),
    amount('Итого с учётом комиссии', 'amountAll'),
    moment('Дата операции', 'registerStamp'),
    operationId,
    status,
  ],
  changeCardPinCodeRequest: [
    made('Номер карты', (_, { operation }) => operation.formattedNumber || operation.cardNumber || '-'),
    made('Дата создания', (_, { operation }) => stampText(operation.dateClient) || '-'),
  ],
  sbpRefundCashbackDocument: [
    sbp,
    text('Счет списания', 'accNumber'),
    text('Получатель', 'corrFullname'),
    text('Банк получателя', 'corrBankName'),
    text('Наименование ТСП', 'corrBrandname'),
    amount('Сумма платежа', 'amount', byLetters),
    text('Назначение платежа', 'sbpComment'),
    moment('Дата операции', 'executeStamp'),
    operationId,
    status,
  ],
  sbpIncomingCashbackDocument: [
    sbp,
    text('Счет зачисления', 'accNumber'),
    text('Наименование ТСП', 'corrBrandname'),
    text('Банк плательщика', 'corrBankName'),
    text('Наименование ЮЛ', 'corrFullname'),
    amount('Сумма платежа', 'amount', byLetters),
    text('Назначение платежа', 'sbpComment'),
    moment('Дата операции', 'executeStamp'),
    operationId,
    status,
  ],
  sbpOutgoingDisputeDocument: [
    text('Счет списания', 'accNumber'),
    text('Получатель', 'senderPam'),
    phone('Телефон получателя'),
    text('Банк получателя', 'corrBankName'),
    amount('Сумма платежа', 'amount', byAccount),
    text('Назначение платежа', 'sbpComment'),
    moment('Дата операции', 'executeStamp'),
    amount('Комиссия', 'comissionAmount', byAccount),
    amount('Итого к списанию', 'amountAll', byAccount),
    operationId,
    status,
  ],
  sbpIncomingDisputeDocument: ({ sbpOperType }) => [
    text('Счет зачисления', 'accNumber'),
    text('Отправитель', 'corrFullname'),
    phone('Телефон отправителя'),
    text('Банк отправителя', 'corrBankName'),
    ...(sbpOperType === 'C2BDISPUTE' ? [text('ИНН отправителя', 'corrInn')] : []),
    amount('Сумма платежа', 'amount', byAccount),
    text('Назначение платежа', 'sbpComment'),
    moment('Дата операции', 'executeStamp'),
    operationId,
    status,
  ],
  sbpLinkPayDocument: [
    text('Наименование юридического лица', 'sbpLegalName'),
    text('Получатель (магазин)', 'sbpBrandName'),
    text('Наименование подписки СБП', 'subscriptionName', 'sbpSubscriptionName'),
    ...shop,
  ],
  repaymentCreditDocument: [
    made('Вид досрочного погашения', ({ repaymentType }) => {
      return repaymentTypeOptions('3').find(({ value }) => value === Number(repaymentType))?.caption;
    }),
    made('Счёт списания', (_, { operation }) => operation.product?.accountNumber),
    amount('Сумма платежа', 'repaymentAmount', ({ corrAccCurr }) => corrAccCurr),
    date('Дата', 'createStamp'),
    status,
  ],
  delDefaultBankSbpDocument: [
    text('Банк по умолчанию', 'delDefaultBankIdCaption'),
    phone('Телефон клиента', 'phone'),
    text('Название клиента', 'fullname'),
    text('Идентификатор операции НСПК', 'sbpFpMessageId'),
    status,
  ],
  cashLoanDocumentKalvord: [
    text('Номер договора', 'contractNum'),
    date('Дата договора', 'contractDate'),
    percent('Ставка по кредиту', 'creditPercent'),
    amount('Полная стоимость кредита', 'creditFullCost', ({ creditCurrIso }) => creditCurrIso),
    percent('Полная стоимость кредита в %', 'creditFullCostInPercent'),
    made('Валюта кредита', ({ creditCurrIso = '' }) => currencies[creditCurrIso] ?? creditCurrIso),
    date('Дата окончания договора', 'contractEndDate'),
    ({ pays, creditCurrIso }) => {
      const [payment] = getArray(pays as unknown as readonly { amount: string }[] | undefined);
      const title = 'Ежемесячная плата по кредиту';
      return { title, value: payment?.amount, amount: true, currencyCode: creditCurrIso };
    },
    status,
  ],
};

/** All four stay, also without a value. */
const cardToCard = ({ amount, currCode, comissionAmount, accCurrIso, amountAll, description }: DisplayedDocument) => {
  const inRubles = (sum?: string): string => formatMoney(sum, currCode || 'RUR');
  return [
    { title: 'Сумма перевода', value: inRubles(amount) },
    { title: 'Сумма комиссии', value: withSymbol(comissionAmount, accCurrIso) },
    { title: 'Итого к списанию', value: inRubles(amountAll) },
    { title: 'Детали', value: description },
  ];
};

/** A charge that was paid from an account. The currency stands beside the title. */
function chargeRows(document: DisplayedDocument): InfoListItem[] {
  const { docType, status: state, statusCaption = '' } = document;
  return gisInvoiceResultFields().map((field) => {
    const { title, pipe } = field;
    if (pipe === 'status') {
      return { title, value: titleCaseWord(statusCaption), class: getStatusHighlight(state, docType) };
    }
    const value = rawInfoValue(document, field);
    return pipe === 'amount'
      ? { title: amountTitle(title, document), value, amount: true }
      : { title, value: infoText(value, pipe) };
  });
}

/** What "Детали" shows of a document. */
export function documentDetails(key: string, document: DisplayedDocument, context: Context): InfoListItem[] {
  if (key === 'best2PayTransferDocument') return cardToCard(document);
  if (key === 'invoiceSbpDocument') return buildInfoItems(document, gisInvoiceResultFields());
  if (key === 'sbpInvoiceByQrCodeDocument') return buildInfoItems(document, qrSbpInvoiceResultFields(document));
  const model = models[key] ?? [];
  const rows =
    key === 'invoiceDoc'
      ? chargeRows(document)
      : (typeof model === 'function' ? model(document) : model).map((row) => row(document, context));
  return rows.filter(({ value }) => value);
}
