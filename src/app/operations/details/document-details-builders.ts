import { momentText } from '@app/core/utils/dates';
import { sameCurrency } from '@app/core/utils/money';
import { getArray } from '@app/core/utils/values';
import {
  amount,
  day,
  made,
  moment,
  money,
  percent,
  phone,
  rowsOf,
  sbp,
  state,
  text,
  withSymbol,
  type DisplayedDocument,
  type Row,
} from '@app/documents/shared/document-rows';
import { chargeRow, gisInvoiceResultFields, infoRows, qrSbpInvoiceResultFields } from '@app/gis/shared/info-items';
import { repaymentTypeOptions } from '@app/new-products/shared/repayment-credit.service';
import type { RfclDocument } from '@app/accounts/cash-loan.types';
import type { Product } from '@app/accounts/products.types';
import { monthlyPayment } from '@app/accounts/shared/cash-loan-details';
import { qrPaymentRows, shopRows, transferByPhoneRows } from '@app/sbp/shared/transfer-rows';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';
import { formatMoney } from '@app/shared/pipes/formats';
import type { DisplayKey } from '../operation-kinds';
import type { Operation } from '../operations.types';

interface Context {
  readonly products: readonly Product[];
  readonly operation: Operation;
}

type DetailsRow = Row<Context>;
type Currency = (document: DisplayedDocument) => string | undefined;

const byAccount: Currency = ({ accCurr }) => accCurr;
const byLetters: Currency = ({ currIsoCode }) => currIsoCode || 'RUR';
const rubles: Currency = () => '₽';

/** A card by its own number, not by that of its account, which it may share with other cards. */
const cardOrAccount = (title: string, side: 'acc' | 'corrAcc'): DetailsRow =>
  made(title, ({ [`${side}Id`]: id, [`${side}Number`]: number }, { products }) => {
    const onAccount = products.filter((product) => product.number === number);
    const used =
      onAccount.find((product) => product.id === id) ?? onAccount.find(({ productType }) => productType === 'card');
    return (used?.productType === 'card' && used.formattedNumber) || number;
  });

const plainStatus = text('Статус', 'statusCaption');
const refusal = text('Причина отказа', 'declineInfo');
const operationId = text('Идентификатор операции', 'sbpFpMessageId');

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

type Rows = readonly DetailsRow[] | ((document: DisplayedDocument) => readonly DetailsRow[]);

/** The rows of each kind of document, by the key under which the bank displays it. */
const models: Readonly<Record<Exclude<DisplayKey, 'best2PayTransferDocument'>, Rows>> = {
  invoiceDoc: gisInvoiceResultFields().map((field) => chargeRow(field)),
  invoiceSbpDocument: infoRows(gisInvoiceResultFields()),
  sbpInvoiceByQrCodeDocument: (document) => infoRows(qrSbpInvoiceResultFields(document)),
  selfFreeDocument: ({ payAmount, amount, corrAccCurrIso, accCurrIso = corrAccCurrIso }) => [
    moment('Дата документа', 'changeStamp'),
    cardOrAccount('Счет / карта списания', 'acc'),
    ...(payAmount === amount ? [] : [money('Сумма списания', 'payAmount')]),
    cardOrAccount('Счет / карта зачисления', 'corrAcc'),
    money('Сумма зачисления', 'amount', 'corrAccCurrIso'),
    // The payer's account bears the fee: in another currency it can't be added to what arrives.
    made('Сумма комиссии', ({ comissionAmount }) => withSymbol(comissionAmount || '0', accCurrIso)),
    made('Итоговая сумма', ({ amountAll }) =>
      withSymbol((sameCurrency(accCurrIso, corrAccCurrIso) && amountAll) || amount, corrAccCurrIso),
    ),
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
      day('Дата операции', 'docDate'),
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
    ...transferByPhoneRows,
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
    (document, context) => ({ ...state()(document, context), class: 'success' }),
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
    state(),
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
    state(),
    refusal,
  ],
  sbpTransferByQrCodeDocument: [
    sbp,
    text('Наименование подписки', 'subscriptionName'),
    ...qrPaymentRows('Счёт списания'),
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
    state(),
  ],
  changeCardPinCodeRequest: [
    made('Номер карты', (_, { operation }) => operation.formattedNumber || operation.cardNumber || '-'),
    made('Дата создания', (_, { operation }) => momentText(operation.dateClient, ',') || '-'),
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
    state(),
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
    state(),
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
    state(),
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
    state(),
  ],
  sbpLinkPayDocument: [
    text('Наименование юридического лица', 'sbpLegalName'),
    text('Получатель (магазин)', 'sbpBrandName'),
    text('Наименование подписки СБП', 'subscriptionName', 'sbpSubscriptionName'),
    ...shopRows,
  ],
  repaymentCreditDocument: [
    made('Вид досрочного погашения', ({ repaymentType }) => {
      return repaymentTypeOptions('3').find(({ value }) => value === Number(repaymentType))?.caption;
    }),
    text('Счёт списания', 'accNumber'),
    amount('Сумма платежа', 'repaymentAmount', ({ corrAccCurr }) => corrAccCurr),
    day('Дата погашения', 'repaymentDate'),
    day('Дата', 'createStamp'),
    state(),
  ],
  delDefaultBankSbpDocument: [
    text('Банк по умолчанию', 'delDefaultBankIdCaption'),
    phone('Телефон клиента', 'phone'),
    text('Название клиента', 'fullname'),
    text('Идентификатор операции НСПК', 'sbpFpMessageId'),
    state(),
  ],
  cashLoanDocumentKalvord: [
    text('Номер договора', 'contractNum'),
    day('Дата договора', 'contractDate'),
    percent('Ставка по кредиту', 'creditPercent'),
    amount('Полная стоимость кредита', 'creditFullCost', ({ creditCurrIso }) => creditCurrIso),
    percent('Полная стоимость кредита в %', 'creditFullCostInPercent'),
    made('Валюта кредита', ({ creditCurrIso = '' }) => currencies[creditCurrIso] ?? creditCurrIso),
    day('Дата окончания договора', 'contractEndDate'),
    ({ pays, creditCurrIso }) => {
      const value = monthlyPayment(pays as unknown as RfclDocument['pays']);
      return { title: 'Ежемесячная плата по кредиту', value, amount: true, currencyCode: creditCurrIso };
    },
    state(),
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

/** What "Детали" shows of a document. */
export function documentDetails(key: string, document: DisplayedDocument, context: Context): InfoListItem[] {
  if (key === 'best2PayTransferDocument') return cardToCard(document);
  const rows: Rows = Object.hasOwn(models, key) ? models[key as keyof typeof models] : [];
  return rowsOf(document, typeof rows === 'function' ? rows(document) : rows, context);
}
