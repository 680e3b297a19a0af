import { Injectable, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { DocumentService } from '@app/documents/document.service';
import { ProductsService } from '@app/products/products.service';

/** An early repayment as it was applied for, or kept as a draft. */
interface SavedRepayment {
  readonly id: string;
  /** The credit. */
  readonly corrAccId: string;
  readonly [field: string]: unknown;
}

export interface RepaymentType {
  readonly value: number;
  readonly caption: string;
}

const types: readonly RepaymentType[] = [
  { value: 1, caption: 'Частичное, с уменьшением срока' },
  { value: 2, caption: 'Частичное, с уменьшением платежа' },
  { value: 3, caption: 'Полное' },
];

/** By the `repaymentTypeConditions` of a credit; a credit without any can't be repaid early. */
const allowed: Readonly<Record<string, readonly number[] | undefined>> = { 1: [1, 3], 2: [2, 3], 3: [1, 2, 3] };

export const repaymentTypeOptions = (conditions: string | undefined): RepaymentType[] =>
  types.filter(({ value }) => allowed[conditions ?? '']?.includes(value));

/** Early repayment of credits. */
@Injectable({ providedIn: 'root' })
export class RepaymentCreditService {
  readonly #documents = inject(DocumentService);
  readonly #navigation = inject(NavigationService);
  readonly #products = inject(ProductsService);

  /** Opens an application of the history anew, filled as it was. Fails when it or its credit can't be had. */
  async navigate({ id }: { readonly id: string }): Promise<void> {
    const saved = await this.#documents.getDoc<SavedRepayment>('tarnisfl', 'request_repayment_credit', id);
    const product = await this.#products.getProduct(saved.corrAccId);
    if (!product) throw { errorText: 'Кредит не найден' };
    const { repaymentTypeConditions } = product.creditInformation ?? {};
    const credit = { prefill: true, creditInformation: { repaymentTypeConditions }, ...saved };
    await this.#navigation.forward('product/repayment-credit', { credit });
  }
}
