import { Component } from '@angular/core';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { RepaymentState } from '../shared/repayment-credit.service';
import { ProductRepaymentCreditComponent } from './product-repayment-credit.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'product/repayment-credit': RepaymentState;
  }
}

@Component({
  selector: 'page-product-repayment-credit',
  imports: [PageComponent, ProductRepaymentCreditComponent],
  template: ` <app-page backBtn noScroll title="Досрочное погашение"><app-product-repayment-credit /></app-page> `,
})
export class ProductRepaymentCreditPage extends BasePage {}
