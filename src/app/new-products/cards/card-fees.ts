import { currencies, currencySymbol } from '@app/core/utils/currencies';
import { readDecimal, sameCurrency, sumMoney } from '@app/core/utils/money';
import type { ConversionAnswer } from '@app/documents/payments.types';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';
import { formatMoney } from '@app/shared/pipes/formats';
import type { CardCost, NewCardProduct, NewCardSettings } from './card.types';

/** Something is debited with the order, so an account has to be chosen. */
export const getAccIdEnabled = (settings: NewCardSettings, urgent: boolean): boolean =>
  settings.reserve || settings.sendCommission || (settings.urgentCommission && urgent);

/** The numeric code of the currency of all fees. The bank may name it by its letters alone, which may be unknown here. */
const feeCurrency = ({ commissionCurrCode, commissionCurrIsoCode: letters, currCode }: NewCardProduct): string =>
  commissionCurrCode || currencies.find(({ iso }) => iso === letters)?.code || letters || currCode;

export function calcNewCardCommission(settings: NewCardSettings, urgent: boolean, card: NewCardProduct): CardCost {
  const amount = sumMoney(
    settings.sendCommission ? card.openAmount : 0,
    settings.urgentCommission && urgent ? card.urgentAmount : 0,
  );
  return { amount, currency: feeCurrency(card) };
}

/** The commission with the reserve. */
export const calcNewCardTotal = (
  { amount, currency }: CardCost,
  settings: NewCardSettings,
  card: NewCardProduct,
): CardCost => ({ amount: sumMoney(amount, settings.reserve ? card.reserveAmount : 0), currency });

/** "1 $ = 92,50 ₽", "100 ₸ = 15,80 ₽": in rubles, whichever way the money goes. Nothing without a rate. */
export function getConversionString(
  { rate, scale }: ConversionAnswer,
  debit: string,
  credit: string,
): string | undefined {
  if (!(readDecimal(rate) > 0)) return undefined;
  const [priced, price] = sameCurrency(debit, '810') ? [credit, debit] : [debit, credit];
  return `${Number(scale) || 1} ${currencySymbol(priced)} = ${formatMoney(rate, price)}`;
}

/** What a card costs and how long it lasts. */
export function getNewCardConditions(card: NewCardProduct, reserveAmount: boolean): InfoListItem[] {
  const currency = card.commissionCurrIsoCode || feeCurrency(card);
  const fee = (value: string | number | undefined): string => (value ? formatMoney(value, currency) : '');
  const rows: InfoListItem[] = [
    { title: 'Срок действия', value: card.validMonth && `${card.validMonth} мес.` },
    { title: 'Комиссия за выпуск', value: fee(card.openAmount) },
    { title: 'Взнос на страховой депозит', value: reserveAmount ? fee(card.reserveAmount) : '' },
    { title: 'Комиссия за срочный выпуск', value: fee(card.urgentAmount) },
    { title: 'Комиссия за перевыпуск', value: fee(card.reopenAmount) },
    { title: 'Ежемесячная комиссия за обслуживание', value: fee(card.monthAmount) },
    { title: 'Комиссия за выпуск доп. карты', value: fee(card.openAmountExt) },
    { title: 'Комиссия за обслуживание доп. карты', value: fee(card.monthAmountExt) },
    { title: 'Комиссия за перевыпуск доп. карты', value: fee(card.reopenAmountExt) },
    { title: 'Тариф', value: card.descriptionRef, link: true },
  ];
  return rows.filter(({ value }) => value);
}
