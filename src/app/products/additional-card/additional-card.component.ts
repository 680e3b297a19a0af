import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { AdditionalCardState } from './additional-card.types';
import { ProductAdditionalCardFormComponent } from './product-additional-card-form.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'product/additional': AdditionalCardState;
  }
}

@Component({
  selector: 'app-additional-card',
  imports: [PageComponent, ProductAdditionalCardFormComponent],
  template: `
    <app-page title="Заказ карты" backBtn noScroll>
      <app-product-additional-card-component [productId]="state.id" [type]="state.type" />
    </app-page>
  `,
})
export class AdditionalCardComponent extends BasePage {
  protected readonly state = inject(NavigationService).state<'product/additional'>()!;
}
