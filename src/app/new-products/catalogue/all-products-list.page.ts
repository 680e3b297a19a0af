import { Component } from '@angular/core';
import { PageComponent } from '@app/shared/components/page/page.component';
import { NewProductsListComponent } from './new-products-list.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'product/new-product': undefined;
  }
}

@Component({
  selector: 'page-all-products-list',
  imports: [NewProductsListComponent, PageComponent],
  template: `
    <app-page backBtn defaultPadding title="Новый продукт" [customBackground]="31"><app-new-products-list /></app-page>
  `,
})
export class AllProductsListPage {}
