import { Component, inject, viewChild } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { ProductOperationsComponent } from './product-operations.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'product/operations': { readonly productId: string };
  }
}

@Component({
  selector: 'page-product-operations',
  imports: [PageComponent, ProductOperationsComponent],
  template: `
    <app-page
      backBtn
      noScroll
      title="Операции в Интернет банке"
      [fixed]="true"
      [customBackground]="60"
      [iconBtns]="iconBtns"
      (iconClicked)="onIconClick($event)"
    >
      @if (productId) {
        <app-product-operations [id]="productId" />
      }
    </app-page>
  `,
})
export class ProductOperationsPage extends BasePage {
  protected readonly iconBtns = ['filter'];
  protected readonly productId = inject(NavigationService).state<'product/operations'>()?.productId;
  protected readonly operations = viewChild(ProductOperationsComponent);

  protected onIconClick(icon: string): void {
    if (icon === 'filter') void this.operations()?.summary().openFilters();
  }
}
