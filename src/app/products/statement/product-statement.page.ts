import { Component, inject, viewChild } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import {
  type ExportChoice,
  OperationsExportComponent,
  type OperationsExportResult,
} from '@app/operations/shared/operations-export.component';
import { ModalsService } from '@app/core/alerts/modals.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { ProductStatementComponent } from './product-statement.component';
import type { ProductStatementState } from './statement.types';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'product/statement': ProductStatementState;
  }
}

const modalButtons: readonly ExportChoice[] = [
  { caption: 'Excel', type: 'xls' },
  { caption: 'PDF', type: 'pdf' },
];

/** The statement of one account, card or deposit. */
@Component({
  selector: 'page-product-statement',
  imports: [PageComponent, ProductStatementComponent],
  template: `
    <app-page
      backBtn
      defaultPadding
      [title]="state?.title || 'Выписка'"
      [subtitle]="state?.productName"
      [customBackground]="64"
      [iconBtns]="iconBtns"
      [loadingIcon]="statement()?.loadingIcon()"
      (iconClicked)="onIconClick()"
    >
      @if (state) {
        <app-product-statement
          [productType]="state.productType"
          [product]="state.productId"
          [currency]="state.currency"
        />
      }
    </app-page>
  `,
})
export class ProductStatementPage extends BasePage {
  readonly #modals = inject(ModalsService);

  protected readonly state = inject(NavigationService).state<'product/statement'>();
  protected readonly iconBtns = ['save'];
  protected readonly statement = viewChild(ProductStatementComponent);

  protected async onIconClick(): Promise<void> {
    this.onExport(await this.#modals.showModal<OperationsExportResult>(OperationsExportComponent, { modalButtons }));
  }

  protected onExport(result?: OperationsExportResult): void {
    if (result?.mode === 'save' && result.type !== 'csv') void this.statement()?.savePdf(result.type);
  }
}
