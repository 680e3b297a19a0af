import { Component, computed, ElementRef, inject, Injectable, input, output, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { first, switchMap, take, timer } from 'rxjs';
import { CustomerCache } from '@app/core/customer/customer-cache';
import { SettingsService } from '@app/core/storage/settings.service';
import type { RfclDocument } from '@app/accounts/cash-loan.types';
import { ProductsService } from '@app/accounts/products.service';
import type { ProductsListItem, ProductType } from '@app/accounts/products.types';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { LongListDirective } from '@app/shared/components/long-list/long-list.directive';
import { HomeTurn } from '../home-turn.service';
import { AccordionComponent } from './accordion.component';
import { ProductsListItemComponent } from './products-list-item.component';
import { RfclBannerComponent } from './rfcl-banner.component';

/** In px. Outlives the page, which goes while the customer pays on another one. */
@Injectable({ providedIn: 'root' })
class LastHeight extends CustomerCache<number> {}

/** The customer's products by their types. What he opened stays open on this phone. */
@Component({
  selector: 'app-products-list',
  imports: [AccordionComponent, LoaderComponent, LongListDirective, ProductsListItemComponent, RfclBannerComponent],
  template: `
    @if (productsList(); as groups) {
      @if (rfclDocument()?.id; as id) {
        <app-rfcl-banner [document]="{ id }" />
      }
      @for (group of groups; track group.type) {
        <app-accordion
          #card
          [title]="group.title"
          [show]="accordionsState()[group.type] === true"
          [color]="group.type"
          (toggle)="accordionToggle(group.type, $event)"
        >
          @if (card.show() || card.isTouched() || $index <= lastDrawn()) {
            <app-products-list-item
              *appLong="let item of group.items; key: idOf; size: sizeOf"
              [item]="item"
              [icon]="item.icon"
            />
          }
        </app-accordion>
      }
    } @else if (failed()) {
      <button type="button" class="block" (click)="again.emit(); load()">
        <span>Не удалось загрузить продукты</span>
        <span class="again">Повторить</span>
      </button>
    } @else {
      <div class="block"><app-loader /></div>
    }
  `,
  styleUrl: './products-list.component.css',
  host: { '[style.min-height.px]': 'height()', '[class.empty]': '!productsList() && !failed() && !height()' },
})
export class ProductsListComponent {
  readonly #element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  readonly #lastHeight = inject(LastHeight);
  readonly #products = inject(ProductsService);
  readonly #phoneSettings = inject(SettingsService);
  readonly #states = toSignal(this.#phoneSettings.getSettingWithSub('productAccordionsStates'));

  readonly rfclDocument = input<Partial<RfclDocument> | null>();
  /** The customer asks for the products once more, after a failure. */
  readonly again = output<void>();

  protected readonly productsList = this.#products.productsList;
  protected readonly accordionsState = computed(() => this.#states() ?? {});
  /**
   * What a closed card holds is drawn when home has come to rest, unless the card is touched before: one card after
   * another, so that a tap meanwhile waits for one at most. This is the position of the last.
   */
  protected readonly lastDrawn = toSignal(
    inject(HomeTurn).free$.pipe(
      first(Boolean),
      switchMap(() => timer(0, 100)),
      take(4),
    ),
    { initialValue: -1 },
  );
  protected readonly failed = signal(false);
  protected readonly idOf = ({ id }: ProductsListItem): string => id;
  protected readonly sizeOf = ({ additional = [] }: ProductsListItem): number => 64 * (1 + additional.length);

  /** While a list is loaded anew, also after a payment on other pages, what stands below keeps its place. */
  protected readonly height = computed(() =>
    this.productsList() || this.failed() ? undefined : this.#lastHeight.peek('list'),
  );

  constructor() {
    void this.load();
  }

  /** Asks the bank when there is no list, or an old one. */
  async load(): Promise<void> {
    if (this.#products.cleanCache) this.#products.clearProducts();
    this.failed.set(false);
    await this.#products.getProducts().catch(() => this.failed.set(true));
  }

  /** Called before the list goes. */
  keepHeight(): void {
    // While only the loader is there, the height kept before still counts.
    if (this.productsList()) this.#lastHeight.set('list', this.#element.offsetHeight);
  }

  protected accordionToggle(type: ProductType, open: boolean): void {
    void this.#phoneSettings.setSetting('productAccordionsStates', { ...this.accordionsState(), [type]: open });
  }
}
