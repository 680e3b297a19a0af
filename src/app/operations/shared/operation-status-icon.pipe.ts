import { Pipe, type PipeTransform } from '@angular/core';
import type { Operation } from '../operations.types';

const states: Readonly<Partial<Record<string, string>>> = {
  end: 'success',
  delete: 'error',
  decline: 'error',
  cancel: 'error',
  antifraud_decline: 'error',
};

/** The icon of an operation's status; nothing without a status. */
@Pipe({ name: 'operationStatusIcon' })
export class OperationStatusIconPipe implements PipeTransform {
  transform({ status, systemStatus, docType }: Operation): string | undefined {
    if (status) return `operation-${{ 0: 'success', 2: 'error' }[status] ?? 'processing'}`;
    if (!systemStatus) return undefined;
    // A paid charge counts as done while the government's system is still being notified.
    if (docType === 'doc_invoice_sbp' && systemStatus === 'gis_notify') return 'operation-success';
    return `operation-${states[systemStatus] ?? 'processing'}`;
  }
}
