import { Component, computed, inject, input } from '@angular/core';
import { IonRippleEffect } from '@ionic/angular/ion-ripple-effect';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { ProductsListItem } from '@app/accounts/products.types';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import { presence } from '@app/shared/components/page/inputs';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';

/** A product at home: what is on it, what it is called, what the customer ought to know. Below it its additional cards. */
@Component({
  selector: 'app-products-list-item',
  imports: [AmountComponent, IonRippleEffect, SvgIconComponent],
  templateUrl: './products-list-item.component.html',
  styleUrl: './products-list-item.component.css',
  host: { '[class.additional]': 'additionalCard()', '[class.blocked]': 'blocked()' },
})
export class ProductsListItemComponent {
  readonly #navigation = inject(NavigationService);

  readonly item = input.required<ProductsListItem>();
  readonly icon = input<string>();
  /** It stands below its main card. */
  readonly additionalCard = input(false, { transform: presence });

  /** A long name is cut, never the digits by which two cards differ. */
  protected readonly name = computed(() => /^(.*?)( \*\d+)?$/.exec(this.item().info ?? '') ?? []);
  protected readonly blocked = computed(() => this.item().type === 'card' && this.item().status === 'block');

  protected goProduct(id: string): void {
    void this.#navigation.forward('product', { id });
  }
}
