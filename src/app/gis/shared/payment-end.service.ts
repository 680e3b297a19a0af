import { Injectable, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { getArray } from '@app/core/utils/values';
import type { DocumentRecord } from '@app/documents/documents.types';
import type { FollowOptions } from '@app/documents/shared/document-flow.types';
import { refusedStates } from '@app/documents/shared/follow-documents';
import { ProductsService } from '@app/accounts/products.service';
import { InvoicesService } from '../invoices.service';
import type { GisInvoice } from '../invoices.types';

/** How the bank is asked what has become of confirmed payments. */
export const untilCharged: FollowOptions = {
  seconds: 20,
  refused: ['decline'],
  orNone: true,
  visual: true,
  inSight: true,
};

/** The bank has a print form of this payment. */
export const canPrint = ({ id, actions }: DocumentRecord): boolean => !!id && getArray(actions).includes('print');

/** Nothing was paid: the charge stays open. */
export const isDeclined = ({ status = '' }: DocumentRecord): boolean => refusedStates.includes(status.toLowerCase());

/** How a payment of charges ends, of one as of several. */
@Injectable({ providedIn: 'root' })
export class PaymentEndService {
  readonly #invoices = inject(InvoicesService);
  readonly #navigation = inject(NavigationService);
  readonly #products = inject(ProductsService);

  /**
   * Called when the bank has the code, or may have it. Takes the charges off the list and marks the balances stale,
   * because a new payment screen would know nothing of this payment.
   */
  taken(charges: readonly GisInvoice[]): void {
    this.#products.resetProductsCacheTimer();
    const paid = new Set(charges.map(({ invoiceIdentifier }) => invoiceIdentifier).filter(Boolean));
    for (const { id, info } of this.#invoices.invoices$.value ?? []) {
      if (paid.has(info.invoiceIdentifier)) this.#invoices.removeInvoiceManually(id);
    }
  }

  /** Leaves the result, or a payment that may be under way, so that the filled form can't be reached again. */
  readonly leave = async (): Promise<void> => {
    const options = { animated: true, animationDirection: 'forward', returns: true } as const;
    await this.#navigation.root('payments', undefined, options);
    this.#invoices.searchInvoices(true);
  };
}
