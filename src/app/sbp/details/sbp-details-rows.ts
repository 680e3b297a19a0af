import { formatDateDMY, twoDigits } from '@app/core/utils/dates';
import { getStatusHighlight } from '@app/core/utils/document-status';
import { titleCaseWord } from '@app/core/utils/text';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';
import type { SbpDocument } from '../sbp.types';
import type { SbpDetailsFields } from './sbp-details-fields';

const sums = ['amount', 'comissionAmount', 'amountAll'];

/** The document's rows, without those that have no value. */
export function rowsOf(document: SbpDocument, { rows }: SbpDetailsFields): InfoListItem[] {
  return rows
    .filter(([, field]) => ![undefined, null, ''].includes(document[field] as string))
    .map(([title, field]) => ({ title, ...shown(document, field) }));
}

/**
 * The last row after a payment that was to bind the account, too. `followed` is undefined when the binding was not
 * ordered, and has no document when its state could not be read.
 */
export function bindingRow(followed: { document?: SbpDocument } | undefined): InfoListItem {
  const title = 'Статус привязки счета';
  if (!followed) return { title, value: 'Привязка счета не оформлена', class: 'error' };
  return { title, ...(followed.document ? shown(followed.document, 'statusCaption') : { value: '—' }) };
}

function shown(document: SbpDocument, field: string): Omit<InfoListItem, 'title'> {
  const value = String(document[field] ?? '');
  if (field === 'registerStamp') return { value: dayAndTime(value) };
  if (field === 'corrPhone') return { value, phone: true, document };
  if (field === 'statusCaption') {
    return { value: titleCaseWord(value), class: getStatusHighlight(document.status?.toLowerCase()) };
  }
  if (!sums.includes(field)) return { value };
  const currencyCode = String(document['currCodeIso'] || document['currIsoCode'] || 'RUR');
  return { value, amount: true, currencyCode };
}

function dayAndTime(text: string): string {
  const date = new Date(text);
  if (isNaN(date.getTime())) return text;
  return `${formatDateDMY(date, '.')}, ${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;
}
