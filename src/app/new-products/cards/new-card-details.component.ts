import { Component, computed, inject, input, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ApiService } from '@app/core/api/api.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { getArray } from '@app/core/utils/values';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { InfoListComponent } from '@app/shared/components/info-list/info-list.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { SliderComponent } from '@app/shared/components/slider/slider.component';
import { SectionTabComponent } from '@app/shared/components/tabs/tab.component';
import { SectionTabsComponent } from '@app/shared/components/tabs/tabs.component';
import { SafeHtmlDirective } from '@app/shared/pipes/safe-html.directive';
import { FormInlineSelectComponent } from '../controls/form-inline-select.component';
import { NewCardService } from '../new-card.service';
import { currenciesOf, firstCurrency, offersIn } from '../shared/currency-of';
import { getNewCardConditions } from './card-fees';
import type { NewCardProduct } from './card.types';
import { NewCardComponent } from './new-card.component';

/** The cards of one currency, with the advantages and the cost of each. */
@Component({
  selector: 'app-new-card-details',
  imports: [
    ButtonComponent,
    FormInlineSelectComponent,
    FormsModule,
    InfoListComponent,
    LoadAgainComponent,
    LoaderComponent,
    NewCardComponent,
    SafeHtmlDirective,
    SectionTabComponent,
    SectionTabsComponent,
    SliderComponent,
  ],
  templateUrl: './new-card-details.component.html',
  styleUrl: './new-card-details.component.css',
})
export class NewCardDetailsComponent {
  readonly #cards = inject(NewCardService);
  readonly #navigation = inject(NavigationService);

  /** The card to begin with, as soon as its currency is chosen. */
  readonly initialId = input<number>();
  readonly titleChange = output<string>();

  protected readonly apiUrl = inject(ApiService).API_URL;
  protected readonly cards = signal<readonly NewCardProduct[] | undefined>(undefined);
  protected readonly failed = signal(false);
  readonly #reserveAmount = signal(false);

  protected readonly currencies = computed(() => currenciesOf(this.cards() ?? []));
  protected readonly currentCurr = signal('');
  protected readonly suitable = computed(() => offersIn(this.currentCurr(), this.cards() ?? []));
  protected readonly activeCard = signal<NewCardProduct | undefined>(undefined);
  protected readonly productInfos = computed(() => getArray(this.activeCard()?.productInfos));
  protected readonly conditions = computed(() => {
    const card = this.activeCard();
    return card ? getNewCardConditions(card, this.#reserveAmount()) : [];
  });

  constructor() {
    void this.load();
  }

  protected async load(): Promise<void> {
    this.failed.set(false);
    try {
      const [cards, { settings }] = await Promise.all([
        this.#cards.getCards(),
        this.#cards.getNewCardSettingsAndProducts(),
      ]);
      this.#reserveAmount.set(settings.reserveAmount);
      this.currentCurr.set(firstCurrency(cards));
      this.cards.set(cards);
      if (!cards.length) this.titleChange.emit('Карты');
    } catch {
      this.failed.set(true);
      this.titleChange.emit('Карты');
    }
  }

  protected onSliderChange(card: NewCardProduct): void {
    this.titleChange.emit(card.caption ?? '');
    this.activeCard.set(card);
  }

  protected order(): void {
    const card = this.activeCard();
    if (card) void this.#navigation.forward('product/new-product/card-form', { card });
  }
}
