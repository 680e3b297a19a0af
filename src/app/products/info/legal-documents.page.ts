import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { LegalDocumentsComponent } from '@app/new-products/shared/legal-documents.component';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { Product } from '@app/accounts/products.types';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'product/legal-docs': { readonly data: Product };
  }
}

/** The contract of a credit. */
@Component({
  selector: 'page-legal-documents',
  imports: [LegalDocumentsComponent, PageComponent],
  template: `
    <app-page backBtn title="Юридические документы">
      @if (product) {
        <app-legal-documents [product]="product" />
      }
    </app-page>
  `,
})
export class LegalDocumentsPage extends BasePage {
  protected readonly product = inject(NavigationService).state<'product/legal-docs'>()?.data;
}
