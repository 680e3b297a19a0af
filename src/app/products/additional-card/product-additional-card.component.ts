import { Component, inject } from '@angular/core';
import { oneAtATime } from '@app/core/loader/one-at-a-time';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { IconListItemComponent } from '@app/shared/components/icon-list-item/icon-list-item.component';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { AdditionalCardService } from './additional-card.service';
import type { AdditionalCardOwner } from './additional-card.types';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'product/additional-card': { readonly id: string };
  }
}

/** Asks for whom the additional card is. */
@Component({
  selector: 'app-product-additional-card',
  imports: [IconListItemComponent, PageComponent],
  template: `
    <app-page title="Доп. карта" backBtn noScroll>
      <app-icon-list-item title="На себя" icon="exchange" (click)="clickItem('current')" />
      <app-icon-list-item title="На третье лицо" icon="rub-coin" (click)="clickItem('another')" />
    </app-page>
  `,
})
export class ProductAdditionalCardComponent extends BasePage {
  readonly #additionalCardService = inject(AdditionalCardService);
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #navigation = inject(NavigationService);
  readonly #id = this.#navigation.state<'product/additional-card'>()!.id;

  /** The answer to a second tap would come in behind the form, and open it again on the customer's return. */
  readonly clickItem = oneAtATime(async (type: AdditionalCardOwner) => {
    const asked = this.#additionalCardService.getAdditionalCardProducts(this.#id, true);
    const programmes = await this.#here(asked).catch(() => undefined);
    if (programmes?.length) {
      await this.#navigation.forward('product/additional', { type, id: this.#id });
    } else if (programmes) {
      await this.#alerts.showInfoAlert('Нет доступных продуктов для открытия');
    }
  });
}
