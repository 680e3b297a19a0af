import { Component, inject, signal, viewChild } from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular/common';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { LoanSigningComponent } from './loan-signing.component';
import { ProductsInfoComponent } from './products-info.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    product: ProductsCardsState;
  }
}

interface ProductsCardsState {
  /** The product to begin with. */
  readonly id: string;
  /** Shows the cash loan that waits for its signature instead. */
  readonly rfcl?: boolean;
}

/** The customer's products, one at a time, with everything that can be done with it. */
@Component({
  selector: 'page-products-cards',
  imports: [LoanSigningComponent, PageComponent, ProductsInfoComponent],
  template: `
    <app-page backBtn noScroll [title]="title()" [customBackground]="72">
      @if (state?.rfcl) {
        <app-loan-signing (changeTitle)="title.set($event)" />
      } @else {
        <app-products-info [currentId]="state?.id" (changeTitle)="title.set($event)" />
      }
    </app-page>
  `,
})
export class ProductsCardsPage extends BasePage implements ViewWillEnter {
  protected readonly state = inject(NavigationService).state<'product'>();
  protected readonly title = signal('');
  protected readonly info = viewChild(ProductsInfoComponent);

  ionViewWillEnter(): void {
    void this.info()?.load();
  }
}
