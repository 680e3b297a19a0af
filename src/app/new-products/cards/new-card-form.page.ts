import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { NewCardProduct } from './card.types';
import { NewCardFormComponent } from './new-card-form.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'product/new-product/card-form': { readonly card: NewCardProduct };
  }
}

@Component({
  selector: 'page-new-card-form',
  imports: [NewCardFormComponent, PageComponent],
  template: `
    <app-page backBtn noScroll title="Выпуск карты">
      @if (card) {
        <app-new-card-form [card]="card" />
      }
    </app-page>
  `,
})
export class NewCardFormPage {
  readonly #navigation = inject(NavigationService);
  protected readonly card = this.#navigation.state<'product/new-product/card-form'>()?.card;

  /** An old address, opened without a card, has nothing to show. */
  ionViewDidEnter(): void {
    if (!this.card) void this.#navigation.leave();
  }
}
