import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { ProductsService } from '@app/accounts/products.service';
import { CardActionsComponent, type CardActionSettings } from './card-actions.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'product/card-actions': { readonly settings: CardActionSettings };
  }
}

const titles = { reopen: 'Перевыпустить', lockCard: 'Блокировка', unlockCard: 'Разблокировка' };

@Component({
  selector: 'page-card-actions',
  imports: [CardActionsComponent, PageComponent],
  template: `
    <app-page noScroll [title]="title" [subtitle]="card" [backBtn]="!actions.orderedId()">
      <app-card-actions #actions [settings]="settings" />
    </app-page>
  `,
})
export class CardActionsPage extends BasePage {
  readonly settings = inject(NavigationService).state<'product/card-actions'>()!.settings;
  readonly title = titles[this.settings.type];
  /** Read once: after the order the card may no longer be in the list. */
  protected readonly card = inject(ProductsService).getProductInfoById(this.settings.id);
}
