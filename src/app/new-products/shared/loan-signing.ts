import { inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import type { OrderFailure } from '@app/documents/shared/document-flow.types';
import { ProductsService } from '@app/accounts/products.service';
import type { RfclDocument } from '@app/accounts/cash-loan.types';

/** Signs the cash loan that waits for the customer, and opens the result. Each screen creates its own. */
export class LoanSigning {
  readonly #flow = new DocumentFlow();
  readonly #here = untilLeft();
  readonly #navigation = inject(NavigationService);
  readonly #products = inject(ProductsService);

  /** `coolingPeriod` is what the customer reads after it. */
  async sign(
    loan: Pick<RfclDocument, 'id' | 'docType' | 'docModule'>,
    coolingPeriod: string | undefined,
    tell: (failure: OrderFailure) => unknown,
  ): Promise<void> {
    const signing = this.#flow.run({
      request: loan.id,
      // Nothing to create: the bank has made the document itself.
      create: async () => {
        await this.#products.getProducts(true);
        return loan;
      },
      tell,
    });
    if (!(await this.#here(signing))) return;
    // The loan has been paid out, so the balances are stale.
    this.#products.resetProductsCacheTimer();
    if (coolingPeriod) await this.#navigation.forward('rfcl/result', { contentText: coolingPeriod });
    else await this.#navigation.root('home');
  }
}
