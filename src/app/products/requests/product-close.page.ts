import { Component, inject, signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { ProductCloseState } from '../product-requests.service';
import { closeTitles, ProductCloseComponent } from './product-close.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'product/close': ProductCloseState;
  }
}

@Component({
  selector: 'page-product-close',
  imports: [PageComponent, ProductCloseComponent],
  template: `
    <app-page [title]="title" [backBtn]="!close.closedBy()" [customBackground]="band()">
      <app-product-close
        #close
        [product]="state.product"
        [type]="state.type"
        [accIdCards]="state.accIdCards"
        [endAccIdCards]="state.endAccIdCards"
        [docSettings]="state.docSettings"
        (setBg)="band.set($event)"
      />
    </app-page>
  `,
})
export class ProductClosePage extends BasePage {
  protected readonly state = inject(NavigationService).state<'product/close'>()!;
  protected readonly title = closeTitles[this.state.type];
  protected readonly band = signal(31);
}
