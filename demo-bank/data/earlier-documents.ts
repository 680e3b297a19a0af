import type { Received } from '../core/area.ts';
import { day, past } from '../core/days.ts';
import { banks } from './banks.ts';
import { accountNumber, cardNumber, masked, taxNumber } from './numbers.ts';
import { shops } from './sbp.ts';

/** A document of before. */
export interface EarlierDocument {
  docType: string;
  /** The key of its display form, which is the whole body. Without it the document tells what its kind does. */
  model?: string;
  /** As the history calls it. */
  name: string;
  /** By default "end". */
  status?: string;
  declineInfo?: string;
  /** Days ago. */
  ago: number;
  at: string;
  body: Record<string, unknown>;
}

const [, other] = banks;
const sbp = (number: number) => ({ sbpFpMessageId: `A6${String(number).padStart(30, '0')}`, currCode: '810' });
const shop = ({ brand, legalName, inn }: (typeof shops)[string]) => ({
  corrBrandname: brand,
  corrFullname: legalName,
  corrBankName: other.name,
  merchantCountryCode: 'RU',
  merchantCity: 'Заречье',
  merchantInn: inn,
  merchantUrl: 'https://shop.example',
});
const charge = (uin: string, description: string, ago: number) => ({
  uin,
  description,
  corrFullname: 'УФК по Заречной области',
  corrInn: taxNumber('780455012'),
  corrKpp: '780401001',
  invoiceDate: day(-ago),
  currCode: '810',
  currCodeIso: 'RUR',
});

/** What "second" has done before he installed the app: one document of each kind that the history can show. */
const ofSecond: readonly EarlierDocument[] = [
  {
    docType: 'incoming_transfer_sbp',
    model: 'sbpIncomingTransferDocument',
    name: 'Входящий перевод СБП',
    ago: 0,
    at: '00:05',
    body: {
      ...sbp(1),
      accId: '2001',
      amount: '2500.00',
      additionalInfo: 'Анна Сергеевна О.',
      senderId: '79055550310',
      senderPam: 'Анна Сергеевна О.',
      senderBankName: other.name,
      commentPay: 'За билеты',
      fastpaymentMessageId: 'A6000000000000000000000000000001',
    },
  },
  {
    docType: 'doc_sbp_transferbyphone',
    model: 'transferByPhoneSbpDocument',
    name: 'Перевод по номеру телефона',
    status: 'send_sbp',
    ago: 0,
    at: '00:02',
    body: {
      ...sbp(2),
      accId: '2001',
      amount: '700.00',
      comissionAmount: '3.50',
      amountAll: '703.50',
      additionalInfo: 'Борис Ильич Л.',
      countryName: 'Российская Федерация',
      corrPhone: '79125556781',
      corrPam: 'Борис Ильич Л.',
      corrBankName: other.name,
    },
  },
  {
    docType: 'doc_pay_transfer_rur',
    model: 'payTransferRurDocument',
    name: 'Перевод в рублях',
    status: 'decline',
    declineInfo: 'Счёт получателя закрыт',
    ago: 1,
    at: '18:40',
    body: {
      accId: '2001',
      amount: '4870.00',
      comissionAmount: '30.00',
      additionalInfo: 'ТСЖ «Озёрная, 22»',
      corrDirection: '1',
      corrType: 'UL',
      corrFullname: 'ТСЖ «Озёрная, 22»',
      corrInn: taxNumber('780411822'),
      corrKpp: '780401001',
      corrAccNumber: accountNumber('40702', '810', '118220', other.bik),
      corrBankBik: other.bik,
      corrBankName: other.name,
      description: 'Жилищно-коммунальные услуги',
    },
  },
  {
    docType: 'doc_pay_selffree',
    model: 'selfFreeDocument',
    name: 'Перевод между своими счетами',
    ago: 1,
    at: '12:15',
    body: { accId: '2001', corrAccId: '2010', payAmount: '3000.00', amount: '3000.00' },
  },
  {
    docType: 'request_repayment_credit',
    name: 'Досрочное погашение кредита',
    status: 'draft',
    ago: 2,
    at: '21:10',
    body: {
      accId: '2040',
      corrAccId: '2040',
      repaymentType: '1',
      repaymentAmount: '20000.00',
      repaymentDate: day(20),
    },
  },
  {
    docType: 'doc_sbp_transferbyqrcode',
    model: 'sbpTransferByQrCodeDocument',
    name: 'Оплата по QR-коду',
    ago: 3,
    at: '09:12',
    body: { ...sbp(3), ...shop(shops['KOFE']), accId: '2001', amount: '340.00', description: 'Заказ № 118' },
  },
  {
    docType: 'doc_sbp_refundbyqrcode',
    model: 'sbpRefundByQrCodeDocument',
    name: 'Возврат по QR-коду',
    ago: 4,
    at: '15:00',
    body: {
      ...sbp(4),
      ...shop(shops['KNIGI']),
      accId: '2001',
      amount: '1290.00',
      description: 'Возврат заказа № 4417',
    },
  },
  {
    docType: 'refund_cashback_sbp',
    model: 'sbpRefundCashbackDocument',
    name: 'Возврат кешбэка',
    ago: 5,
    at: '10:00',
    body: { ...sbp(5), ...shop(shops['KNIGI']), accId: '2001', amount: '64.50', sbpComment: 'Возврат покупки' },
  },
  {
    docType: 'incoming_cashback_sbp',
    model: 'sbpIncomingCashbackDocument',
    name: 'Кешбэк',
    ago: 6,
    at: '10:00',
    body: { ...sbp(6), ...shop(shops['KNIGI']), accId: '2001', amount: '64.50', sbpComment: 'Кешбэк за покупку' },
  },
  {
    docType: 'outgoing_dispute_sbp',
    model: 'sbpOutgoingDisputeDocument',
    name: 'Возврат отправителю',
    ago: 8,
    at: '14:30',
    body: {
      ...sbp(7),
      accId: '2001',
      amount: '500.00',
      senderPam: 'Вера Павловна П.',
      corrPhone: '79125556782',
      corrBankName: other.name,
      sbpComment: 'Ошибочный перевод',
    },
  },
  {
    docType: 'incoming_dispute_sbp',
    model: 'sbpIncomingDisputeDocument',
    name: 'Возврат перевода',
    ago: 9,
    at: '14:30',
    body: {
      ...sbp(8),
      accId: '2001',
      amount: '150.00',
      corrFullname: 'ООО «Три зерна»',
      corrPhone: '70125550001',
      corrBankName: other.name,
      corrInn: taxNumber('780411001'),
      sbpOperType: 'C2BDISPUTE',
      sbpComment: 'Двойная оплата',
    },
  },
  {
    docType: 'doc_sbp_request_pull',
    model: 'sbpRequestPullDocument',
    name: 'Запрос перевода с моего счёта в другом банке',
    ago: 11,
    at: '08:45',
    body: {
      accId: '2010',
      amount: '15000.00',
      corrPhone: '70124307715',
      corrPam: 'Тимур Маратович А.',
      sbpReceiverBankName: other.name,
      sbpTransferFpMessageId: 'A6000000000000000000000000000009',
    },
  },
  {
    docType: 'doc_sbp_transfer_pull',
    model: 'sbpTransferPullDocument',
    name: 'Перевод по запросу другого банка',
    ago: 12,
    at: '08:45',
    body: {
      ...sbp(10),
      accId: '2010',
      amount: '5000.00',
      commissionAmount: '25.00',
      amountAll: '5025.00',
      corrPhone: '70124307715',
      corrPam: 'Тимур Маратович А.',
      sbpReceiverBankName: other.name,
    },
  },
  {
    docType: 'request_sbp_link_pay',
    model: 'sbpLinkPayDocument',
    name: 'Привязка счёта',
    ago: 14,
    at: '19:20',
    body: {
      accId: '2001',
      sbpLegalName: shops['KINO'].legalName,
      sbpBrandName: shops['KINO'].brand,
      subscriptionName: 'Кино по пятницам',
      sbpSubscriptionName: shops['KINO'].subscription,
      ...shop(shops['KINO']),
    },
  },
  {
    docType: 'doc_sbp_del_defaultbank',
    model: 'delDefaultBankSbpDocument',
    name: 'Отмена банка по умолчанию',
    ago: 15,
    at: '19:25',
    body: {
      accId: '2001',
      delDefaultBankIdCaption: other.name,
      phone: '70124307715',
      fullname: 'Ахметов Тимур Маратович',
      sbpFpMessageId: 'A6000000000000000000000000000011',
    },
  },
  {
    docType: 'best2pay_transfer',
    model: 'best2PayTransferDocument',
    name: 'Перевод с карты на карту',
    ago: 17,
    at: '13:05',
    body: {
      accId: '2001',
      amount: '2000.00',
      comissionAmount: '40.00',
      amountAll: '2040.00',
      currCode: '810',
      description: 'Перевод на карту другого банка',
    },
  },
  {
    docType: 'doc_service',
    model: 'paymentServiceDocument',
    name: 'Оплата услуг',
    ago: 20,
    at: '11:11',
    body: {
      accId: '2001',
      amount: '650.00',
      comissionAmount: '0.00',
      amountAll: '650.00',
      serviceId: '201',
      serviceName: 'Провайдер «Тихая сеть»',
      account: '5512807',
      additionalInfo: 'Провайдер «Тихая сеть»',
      additionalData: { list: [{ caption: 'Номер лицевого счёта', value: '5512807' }] },
    },
  },
  {
    docType: 'doc_invoice',
    model: 'invoiceDoc',
    name: 'Оплата начисления',
    ago: 24,
    at: '16:00',
    body: {
      ...charge('18810178240412004417', 'Штраф за нарушение правил дорожного движения', 30),
      accId: '2001',
      amount: '750.00',
      amountAll: '760.00',
      comissionAmount: '10.00',
    },
  },
  {
    docType: 'doc_invoice_sbp',
    model: 'invoiceSbpDocument',
    name: 'Оплата начисления через СБП',
    status: 'gis_notify',
    ago: 26,
    at: '16:00',
    body: {
      ...charge('18810178240409001836', 'Штраф за остановку на пешеходном переходе', 31),
      ...sbp(12),
      accId: '2001',
      amount: '500.00',
      amountAll: '502.00',
      comissionAmount: '2.00',
    },
  },
  {
    docType: 'doc_invoice_qr_sbp',
    model: 'sbpInvoiceByQrCodeDocument',
    name: 'Оплата начисления по QR-коду',
    ago: 33,
    at: '16:00',
    body: {
      ...charge('18810178240401005290', 'Государственная пошлина', 34),
      ...sbp(13),
      accId: '2001',
      corrBrandname: 'Госуслуги',
      sbpComment: 'Государственная пошлина',
      amount: '350.00',
      amountAll: '351.40',
      comissionAmount: '1.40',
    },
  },
  {
    docType: 'doc_pay_transfer_curr',
    model: 'payTransferCurrDocument',
    name: 'Перевод в валюте',
    status: 'cancel',
    ago: 40,
    at: '12:00',
    body: {
      accId: '2011',
      payAmount: '120.00',
      amount: '120.00',
      commissionAmount: '15.00',
      currCodeIso: 'EUR',
      corrDirection: '1',
      corrFullname: 'Lindgren Anna',
      corrIban: 'SE4550000000058398257466',
      corrBankName: 'Nordlys Bank',
      corrBankSwift: 'NRDLSESS',
      description: 'Gift',
    },
  },
  {
    docType: 'request_change_pin_code',
    model: 'changeCardPinCodeRequest',
    name: 'Установка ПИН-кода карты',
    ago: 45,
    at: '17:30',
    body: { accId: '2002', formattedNumber: masked(cardNumber('220012', '9940')), dateClient: `${day(-45)}T17:30:00` },
  },
  {
    docType: 'doc_req_for_cash_loan_kalvord',
    model: 'cashLoanDocumentKalvord',
    name: 'Кредит наличными',
    ago: 60,
    at: '10:30',
    body: {
      accId: '2001',
      contractNum: 'КН-7702',
      contractDate: day(-60),
      contractEndDate: day(-60, 24),
      creditPercent: '19.5',
      creditFullCost: '304800.00',
      creditFullCostInPercent: '19.87',
      creditCurrIso: 'RUB',
      pays: [
        { payDate: day(-45), amount: '2710.00' },
        { payDate: day(-14), amount: '12700.00' },
        { payDate: day(17), amount: '12700.00' },
      ],
    },
  },
];

export const earlierDocumentsOf = (login: string): readonly EarlierDocument[] => (login === 'second' ? ofSecond : []);

/** The state in which the bank holds an earlier document. */
export function received({ status = 'end', declineInfo, model, ago, at }: EarlierDocument): Received {
  return { status, declineInfo, model, created: past(ago, at) };
}
