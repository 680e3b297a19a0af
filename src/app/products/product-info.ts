import { withTexts } from '@app/core/utils/values';
import { unknownSum } from '@app/shared/pipes/amount.pipe';
import { formatAmount, formatMoney, formatShortDate, unbrokenSum } from '@app/shared/pipes/formats';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';
import type { CardInfo, CreditCardInfo } from '@app/accounts/product-info.types';
import type { Product, ProductType } from '@app/accounts/products.types';

type Row = readonly [title: string, value: string | undefined | null | false];

/** Leaves out the rows without a value. */
const rows = (list: readonly Row[]): InfoListItem[] =>
  list.flatMap(([title, value]) => (value ? [{ title, value }] : []));

/** Formatters for amounts in one currency. For a missing one they show 0,00, nothing, or "—". */
function amounts(currency: string | undefined) {
  const always = (value?: string): string => formatMoney(value, currency);
  const present = (value?: string): string | undefined => value && always(value);
  return { always, present, known: (value?: string) => present(value) || unknownSum };
}

const date = formatShortDate;
const percent = (value?: string): string => `${formatAmount(value)}%`;
const yesNo = (value?: string): string | undefined => value && (value === 'true' ? 'Да' : 'Нет');

const paymentTypes: Readonly<Record<string, string>> = { 1: 'Аннуитетный', 2: 'Дифференцированный' };

const interestPeriods: Readonly<Record<string, string>> = {
  monthly: 'Ежемесячно',
  annually: 'Ежегодно',
  'at the end of the deposit period': 'В конце срока вклада',
  quarterly: 'Ежеквартально',
  'every six months': 'Раз в полгода',
  weekly: 'Еженедельно',
};

function cardRows(card: Product): Row[] {
  const { always, known, present } = amounts(card.currency);
  const { amount, creditPercent, nextPaymentAmount, nextPayDate } = card.creditInformation ?? {};
  const informed = card.smsInformOn === 'true';
  return [
    ['Вид карты', card.cardModeCaption],
    ['Тип карты', card.cardTypeCaption],
    ['Дата начала действия', date(card.beginDate)],
    ['Дата окончания действия', date(card.closeDate || card.endDate)],
    ['SMS-информирование', informed ? 'Да' : 'Нет'],
    ['Номер SMS-информирования', informed && card.smsPhone],
    ['Остаток', known(card.balance)],
    ['Кредитный лимит', always(card.limit)],
    ['Сумма кредита', present(amount)],
    ['Процентная ставка', creditPercent],
    ['Сумма минимального платежа', present(nextPaymentAmount)],
    ['Дата платежа', date(nextPayDate)],
    ['Процентная ставка %', card.interestRate],
    // The limit of a credit card may be spent.
    ['Неснижаемый остаток', card.vid !== '5' && always(card.limit)],
  ];
}

function accountRows(account: Product): Row[] {
  const { always, known } = amounts(account.currency);
  return [
    ['Дата открытия', date(account.openDate || account.beginDate)],
    ['Дата окончания', date(account.endDate)],
    ['Номер счета', account.formattedNumber],
    ['Остаток', known(account.balance)],
    ['Заблокировано', always(account.blockAmount)],
  ];
}

function creditRows({ creditInformation: credit = {}, ...product }: Product): Row[] {
  const { present } = amounts(product.currency);
  return [
    ['Номер договора', credit.contractNum],
    ['Дата договора', date(credit.contractDate)],
    ['Срок погашения кредита', date(product.endDate)],
    ['Процентная ставка', product.interestRate],
    ['Тип платежа', paymentTypes[credit.creditTypePayment ?? '']],
    ['Сумма кредита', present(credit.amount)],
    ['Остаток', present(product.balance)],
    ['Дата ближайшего платежа', date(credit.nextPayDate)],
    ['Сумма платежа', present(credit.nextPaymentAmount)],
    ['Основной долг ', present(credit.nextPayAmountMain)],
    ['Проценты', present(credit.nextPayAmountPercent)],
    ['Штрафы, пени', present(credit.fine)],
    ['Просроченный основной долг', present(credit.overduePrincipal)],
    ['Просроченные проценты', present(credit.outstandingPercent)],
    ['Счет погашения', credit.repaymentAccount],
    ['Остаток на счете погашения', present(credit.restLoanAccount)],
  ];
}

function depositRows(deposit: Product): Row[] {
  const { known, present } = amounts(deposit.currency);
  const period = deposit.depositPeriodPayPercent;
  return [
    ['Дата открытия', date(deposit.depositBeginDate || deposit.beginDate)],
    ['Дата окончания', date(deposit.closeDate)],
    ['Номер договора', deposit.contractNumber],
    ['Процентная ставка', deposit.interestRate],
    ['Срок вклада (дни) ', deposit.periodDeposit],
    ['Начисление процентов', period && (interestPeriods[period] ?? period)],
    ['Счет начисления процентов', deposit.depositPercentAcc],
    ['Капитализация процентов', yesNo(deposit.isCapitaliz)],
    ['Накоплено процентов', present(deposit.interestAmountFact)],
    ['Остаток', present(deposit.balance)],
    ['Возможность пополнения', yesNo(deposit.depositIsMove || 'true')],
    ['Дата, с которой можно пополнять вклад', date(deposit.depositBeginDate)],
    ['Дата, до которой возможно пополнять вклад', date(deposit.depositEndDate)],
    ['Минимальная сумма пополнения', present(deposit.minimumAmount)],
    ['Возможность частичного списания', yesNo(deposit.depositIsRemove || 'true')],
    ['Списание возможно с', date(deposit.depositPartialBeginDate)],
    ['Списание возможно по', date(deposit.depositPartialEndDate)],
    ['Неснижаемый остаток', present(deposit.limit)],
    ['Сумма, доступная для снятия', present(deposit.amountAvailForDebit)],
    ['Автопролонгация', yesNo(deposit.isProlongAuto)],
    ['Число пролонгаций', deposit.depositCountProlong],
    ['Дата последней пролонгации', date(deposit.lastProlongDate)],
    ['Минимальная гарантированная ставка', percent(deposit.minPercentValue)],
    ['Ставка досрочного расторжения', percent(deposit.rateEarlyTermination)],
    ['Валюта', deposit.currency],
    ['Счет по вкладу', deposit.number],
    ['Первоначальная сумма вклада', known(deposit.originalAmount)],
    ['Условия частичного расходования', deposit.termsPartialSpending],
    ['Планируемая сумма процентов к выплате', known(deposit.depositInterestAmountBeforeEnd)],
  ];
}

const about: Readonly<Record<ProductType, readonly [title: string, rows: (product: Product) => Row[]]>> = {
  card: ['О карте', cardRows],
  account: ['О счете', accountRows],
  credit: ['О кредите', creditRows],
  deposit: ['Условия вклада', depositRows],
};

/** Title and rows of the information page. */
export function productAbout(product: Product): { title: string; data: InfoListItem[] } {
  const [title, of] = about[product.productType];
  return { title, data: rows(of(product)) };
}

/** The settlement period of a card, then its debts when it is a credit card. */
export function cardInfoItems(card: Product | undefined, info: CardInfo): InfoListItem[] {
  const amount = (value?: string): string => formatMoney(value, card?.currency);
  return [
    { title: 'Текущий расчетный период', value: info.currentPeriod },
    { title: 'Начислено % в предыдущем расчётном периоде', value: amount(info.prevAmountPrc) },
    { title: 'Сумма "Операций покупок" в текущем Расчетном периоде', value: amount(info.purchaseTrans) },
    { title: 'Минимальный остаток в текущем Расчетном периоде', value: amount(info.minAccRest) },
    ...(card?.vid === '5' && info.creditCardInfo ? creditCardInfoItems(card, withTexts(info.creditCardInfo)) : []),
  ];
}

/** The debts of a credit card. */
export function creditCardInfoItems({ currency }: Product, info: CreditCardInfo): InfoListItem[] {
  const amount = (value?: string): string | undefined => value && unbrokenSum(value, currency);
  return rows([
    ['Общий кредитный лимит', amount(info.creditLimit)],
    ['Общая задолженность', amount(info.totalDebt)],
    ['Минимальный платеж', amount(info.compPayment)],
    ['Дата платежа', date(info.compPaymentDate)],
    ['Окончание льготного периода', date(info.gracePeriodDate)],
    ['Основной долг', amount(info.actualPrincipalDebt)],
    ['Проценты', amount(info.actualInterest)],
    ['Абонентская плата', amount(info.fee)],
    ['Просроченный основной долг', amount(info.overdueDebt)],
    ['Просроченные проценты', amount(info.overdueInterest)],
    ['Просроченная абонентская плата', amount(info.overdueFee)],
    ['Штрафы/пени', amount(info.penalty)],
    ['Проценты на просроченный основной долг', amount(info.overdueDebtInterest)],
  ]);
}

/** Where to send money for this product: abroad when it has such requisites, else in rubles. */
export function requisites(product: Product): InfoListItem[] {
  const { swiftBankingInformation: swift, bankingInformation: bank = {}, creditInformation } = product;
  if (swift) {
    return rows([
      ['Intermediary Bank (Банк посредник)', swift.intermediaryBank],
      ["Intermediary's Bank SWIFT (Код SWIFT банка посредника)", swift.intermediarySwift],
      ['Beneficiary Bank (Банк получателя)', swift.corrBank],
      ["Beneficiary's Bank SWIFT (Код SWIFT банка получателя)", swift.corrSwift],
      ['Corr. Account (Корр. счет)', swift.corrAcc],
      ['Beneficiary (Получатель)', swift.beneficiary],
      ['SWIFT (Код SWIFT получателя)', swift.beneficiarySwift],
      ["Beneficiary's account (Счет получателя)", swift.beneficiaryAcc],
      ['Payment Details (Назначение платежа)', swift.description],
    ]);
  }
  return rows([
    ['Банк получателя', bank.name],
    ['БИК', bank.bic],
    ['Корреспондентский счет', bank.correspondentAccount],
    ['Получатель', bank.payee],
    [
      'Счёт получателя платежа',
      product.productType === 'credit' ? creditInformation?.repaymentAccount : product.number,
    ],
    ['Международный номер банковского счета (IBAN)', product.iban],
  ]);
}
