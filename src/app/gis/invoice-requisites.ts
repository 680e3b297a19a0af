import type { GisInvoice } from './invoices.types';

/**
 * Who pays what to whom, as on the charge itself.
 * @spare
 */
export function invoiceRequisites(info: GisInvoice): { title: string; value: string }[] {
  const act = info.additionalOffense?.['legalAct'];
  const rows: [title: string, value: unknown][] = [
    ['Документ-основание', String(act) === '0' ? undefined : act],
    ['Тип идентификатора плательщика', info.payerIdentifierTypeName],
    ['Идентификатор плательщика', info.payerIdentifier],
    ['ИНН плательщика', info.inn],
    ['УИН', info.uin],
    ['Счет получателя', info.corrAccNumber],
    ['БИК получателя', info.corrBankBik],
    ['БАНК получателя', info.corrBankName],
    ['Кор. счет банка получателя', info.corrBankCorrAccount],
    ['Населенный пункт банка', info.corrBankPlace],
    ['Наименование получателя', info.corrFullname],
    ['ИНН получателя', info.corrInn],
    ['КПП получателя', info.corrKpp],
    ['Статус составителя (101)', info.stat],
    ['КБК (104)', info.kbk],
    ['ОКТМО (105)', info.okato],
    ['Основание платежа (106)', info.ground],
    ['Налоговый период (107)', info.tax1],
    ['Номер месяца (ММ)', info.tax2],
    ['Год (ГГГГ)', info.tax3],
    ['Номер документа (108)', info.taxdocnum],
    ['Дата документа (109)', info.taxdocdate],
  ];
  return rows.filter(([, value]) => value).map(([title, value]) => ({ title, value: String(value) }));
}
