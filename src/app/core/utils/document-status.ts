/** Where the bank gives no reason. */
export const refusedWithoutWords = 'Банк отклонил операцию';

/** How the state of a document is coloured. The bank writes states in either case. */
export function getStatusHighlight(state: string | undefined, docType?: string): '' | 'error' | 'success' {
  const status = state?.toLowerCase();
  if (status === 'decline' || status === 'cancel') return 'error';
  return status === 'end' || (status === 'gis_notify' && docType === 'doc_invoice_sbp') ? 'success' : '';
}
