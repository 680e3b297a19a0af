/** How the state of a document is coloured. */
export function getStatusHighlight(status: string | undefined, docType?: string): '' | 'error' | 'success' {
  if (status === 'decline' || status === 'cancel') return 'error';
  return status === 'end' || (status === 'gis_notify' && docType === 'doc_invoice_sbp') ? 'success' : '';
}
