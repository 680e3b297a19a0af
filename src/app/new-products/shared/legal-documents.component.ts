import { Component, inject, input, signal } from '@angular/core';
import { printForm } from '@app/documents/shared/print-form';
import { openOutside } from '@app/platform/browser';
import type { Product } from '@app/accounts/products.types';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { IconListItemComponent } from '@app/shared/components/icon-list-item/icon-list-item.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import type { RfclDocument, RfclSettings } from '@app/accounts/cash-loan.types';
import { RequestForCashLoanService } from '../request-for-cash-loan.service';

/** The contract of a cash loan: the conditions for everybody, and the customer's own. */
@Component({
  selector: 'app-legal-documents',
  imports: [IconListItemComponent],
  template: `
    @if (settings()?.setup?.VIEW_URL_TO_GENERAL_CONDITIONS) {
      <app-icon-list-item icon="description" title="Общие условия потребительского кредита" (click)="openLink()" />
    }
    <app-icon-list-item
      icon="description"
      title="Индивидуальные условия договора потребительского кредита"
      (click)="print()"
    />
  `,
  styles: ':host { display: block; }',
})
export class LegalDocumentsComponent {
  readonly #alerts = inject(AlertsService);
  readonly #loader = inject(LoaderControlService);
  readonly #loans = inject(RequestForCashLoanService);
  readonly #print = printForm();

  /** A credit, or the loan that waits for its signature. */
  readonly product = input.required<Product | RfclDocument>();

  protected readonly settings = signal<RfclSettings | undefined>(undefined);

  constructor() {
    void this.#loader.during(this.#loans.getSettings()).then(
      (settings) => this.settings.set(settings),
      () => undefined,
    );
  }

  protected openLink(): void {
    const address = this.settings()?.setup.URL_TO_GENERAL_CONDITIONS;
    if (address) void openOutside(address);
  }

  protected async print(): Promise<void> {
    const product = this.product();
    const { idCashLoan } = ('creditInformation' in product && product.creditInformation) || {};
    const id = idCashLoan || this.settings()?.document.id;
    if (!id) return this.#alerts.showErrorAlert();
    await this.#print(id, 'statement.pdf');
  }
}
