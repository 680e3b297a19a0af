import { Injectable } from '@angular/core';
import { ReplaySubject } from 'rxjs';

@Injectable({ providedIn: 'root' })
export class InvoicesService {
  readonly invoices$ = new ReplaySubject<unknown[]>(1);

  setInvoices(_answer?: unknown): void {
    // Holds nothing yet.
  }

  searchInvoices(_forceInvoices = false, _forceDocuments = false): void {
    // Asks nothing yet.
  }
}
