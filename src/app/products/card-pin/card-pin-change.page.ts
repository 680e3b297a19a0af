import { Component, inject } from '@angular/core';
import type { ViewDidEnter } from '@ionic/angular/common';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { pinCode } from '@app/core/utils/words';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { CardNumberPipe } from '@app/shared/pipes/card-number.pipe';
import type { Product } from '@app/accounts/products.types';
import { CardPinChangeComponent } from './card-pin-change.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'product/card-pin-change': { readonly product: Product };
  }
}

@Component({
  selector: 'page-card-pin-change',
  imports: [CardPinChangeComponent, PageComponent],
  template: `
    @if (product) {
      <app-page noScroll [title]="title" [subtitle]="subtitle" [backBtn]="!change.paymentCompleted()">
        <app-card-pin-change #change [product]="product" (complete)="goBack()" />
      </app-page>
    }
  `,
})
export class CardPinChangePage extends BasePage implements ViewDidEnter {
  readonly #navigation = inject(NavigationService);

  protected readonly product = this.#navigation.state<'product/card-pin-change'>()?.product;
  readonly #hasPin = this.product?.installedPin === 'true';
  protected readonly title = `${this.#hasPin ? 'Изменить' : 'Установить'} ${pinCode}`;
  protected readonly subtitle = this.#hasPin
    ? `${this.product?.typeCaption ?? ''} ${inject(CardNumberPipe).transform(this.product?.cardNumber) ?? ''}`
    : undefined;

  ionViewDidEnter(): void {
    if (!this.product) this.goBack();
  }

  protected goBack(): void {
    void this.#navigation.back();
  }
}
