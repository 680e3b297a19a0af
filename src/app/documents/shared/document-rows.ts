import { dayText, momentText } from '@app/core/utils/dates';
import { getStatusHighlight } from '@app/core/utils/document-status';
import { titleCaseWord } from '@app/core/utils/text';
import { isPresent } from '@app/core/utils/values';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';
import { formatMoney } from '@app/shared/pipes/formats';

/** A document as the bank displays it. */
export type DisplayedDocument = Readonly<Partial<Record<string, string>>>;

/** Makes a row of what is told about a document. Some rows need more than that: `context`. */
export type Row<Context = unknown> = (document: DisplayedDocument, context: Context) => InfoListItem;

/** Fast payments are made in rubles, whether the bank says so or not. */
export const ofFastPayment = ({ currCode, currCodeIso, currIsoCode }: DisplayedDocument): string | undefined =>
  currCode || currCodeIso || currIsoCode || 'RUR';

const first = (document: DisplayedDocument, keys: readonly string[]): string | undefined =>
  keys.map((key) => document[key]).find(Boolean);

/** The first of the fields that is set. */
export const text =
  (title: string, ...keys: string[]): Row =>
  (document) => ({ title, value: first(document, keys) });

export const made =
  <Context>(
    title: string,
    value: (document: DisplayedDocument, context: Context) => InfoListItem['value'],
  ): Row<Context> =>
  (document, context) => ({ title, value: value(document, context) });

export const amount =
  (title: string, key = 'amount', currency = ofFastPayment): Row =>
  (document) => ({ title, value: document[key], amount: true, currencyCode: currency(document) });

/** A sum with the sign of the currency that another field names; nothing when one of them is missing. */
export const money = (title: string, key: string, currency = 'accCurrIso'): Row =>
  made(title, (document) => withSymbol(document[key], document[currency]));

export const phone =
  (title: string, key = 'corrPhone', withCountry = false): Row =>
  (document) => ({ title, value: document[key], phone: true, ...(withCountry && { document }) });

/** "05.03.2027, 09:30" */
export const moment = (title: string, ...keys: string[]): Row =>
  made(title, (document) => momentText(first(document, keys), ','));

/** "05.03.2027" */
export const day = (title: string, key: string): Row => made(title, ({ [key]: value }) => dayText(value));

export const percent = (title: string, key: string): Row =>
  made(title, ({ [key]: value }) => (isPresent(value) ? `${value}%` : undefined));

/** The state in its colour. `docType` where a kind of document has states of its own. */
export const state =
  (title = 'Статус', docType?: string): Row =>
  ({ status, statusCaption = '' }) => ({
    title,
    value: titleCaseWord(statusCaption),
    class: getStatusHighlight(status, docType),
  });

/** Makes the list one of the Faster Payments System. */
export const sbp: Row = () => ({ title: 'sbp', value: 'sbp' });

/** The rows that have a value. */
export const rowsOf = <Context>(document: object, rows: readonly Row<Context>[], context?: Context): InfoListItem[] =>
  rows.map((row) => row(document as DisplayedDocument, context as Context)).filter(({ value }) => value);

export const withSymbol = (sum?: string, currency?: string): string | undefined =>
  isPresent(sum) && currency ? formatMoney(sum, currency) : undefined;
