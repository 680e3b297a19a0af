import { Component, inject, resource } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { PageComponent } from '@app/shared/components/page/page.component';
import { NewCardService } from '../new-card.service';
import type { NewCardProduct } from './card.types';
import { NewCardComponent } from './new-card.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'product/new-product/card-list': undefined;
  }
}

/** All cards that the bank issues. */
@Component({
  selector: 'page-new-card-list',
  imports: [LoadAgainComponent, LoaderComponent, NewCardComponent, PageComponent],
  template: `
    <app-page backBtn defaultPadding title="Карты" [customBackground]="31">
      @if (cards.isLoading()) {
        <app-loader />
      } @else if (cards.hasValue()) {
        @for (card of cards.value(); track card.id) {
          <button type="button" (click)="select(card)"><app-new-card [card]="card" /></button>
        }
      } @else {
        <app-load-again (again)="cards.reload()" />
      }
    </app-page>
  `,
  styles: `
    button {
      display: block;
      width: 100%;
      margin: 0;
      padding: 0;
      border: 0;
      border-radius: 14px;
      background: none;
      box-shadow: var(--app-shadow-card);
    }
    button + button {
      margin-top: 16px;
    }
  `,
})
export class NewCardListPage {
  readonly #service = inject(NewCardService);
  readonly #navigation = inject(NavigationService);

  protected readonly cards = resource({ loader: () => this.#service.getCards() });

  protected select({ id }: NewCardProduct): void {
    void this.#navigation.forward('product/new-product/card-details', { initialId: id });
  }
}
