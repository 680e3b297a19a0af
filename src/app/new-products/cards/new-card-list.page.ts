import { Component, inject, signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { PageComponent } from '@app/shared/components/page/page.component';
import { NewCardService } from '../new-card.service';
import type { NewCardProduct } from './card.types';
import { NewCardComponent } from './new-card.component';

/** All cards that the bank issues. */
@Component({
  selector: 'page-new-card-list',
  imports: [LoadAgainComponent, LoaderComponent, NewCardComponent, PageComponent],
  template: `
    <app-page backBtn defaultPadding title="Карты" [customBackground]="31">
      @for (card of cards(); track card.id) {
        <button type="button" (click)="select(card)"><app-new-card [card]="card" /></button>
      }
      @if (failed()) {
        <app-load-again (again)="load()" />
      } @else if (!cards()) {
        <app-loader />
      }
    </app-page>
  `,
  styles: `
    button {
      display: block;
      width: 100%;
      margin: 0 0 16px;
      padding: 0;
      border: 0;
      border-radius: 14px;
      background: none;
      box-shadow: var(--app-shadow-card);
    }
  `,
})
export class NewCardListPage {
  readonly #cards = inject(NewCardService);
  readonly #navigation = inject(NavigationService);

  protected readonly cards = signal<readonly NewCardProduct[] | undefined>(undefined);
  protected readonly failed = signal(false);

  constructor() {
    void this.load();
  }

  protected async load(): Promise<void> {
    this.failed.set(false);
    await this.#cards.getCards().then(
      (cards) => this.cards.set(cards),
      () => this.failed.set(true),
    );
  }

  protected select({ id }: NewCardProduct): void {
    void this.#navigation.forward('product/new-product/card-details', { initialId: id });
  }
}
