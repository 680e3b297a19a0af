import { Component, computed, effect, inject, input, linkedSignal, output, resource, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ApiService } from '@app/core/api/api.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { getRecords } from '@app/core/utils/values';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { InfoListComponent } from '@app/shared/components/info-list/info-list.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { NothingHereComponent } from '@app/shared/components/nothing-here/nothing-here.component';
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
    NothingHereComponent,
    SafeHtmlDirective,
    SectionTabComponent,
    SectionTabsComponent,
    SliderComponent,
  ],
  templateUrl: './new-card-details.component.html',
  styleUrl: './new-card-details.component.css',
})
export class NewCardDetailsComponent {
  readonly #service = inject(NewCardService);
  readonly #navigation = inject(NavigationService);

  /** The card to begin with, as soon as its currency is chosen. */
  readonly initialId = input<number>();
  readonly titleChange = output<string>();

  protected readonly apiUrl = inject(ApiService).API_URL;
  protected readonly data = resource({
    loader: () => Promise.all([this.#service.getCards(), this.#service.getNewCardSettingsAndProducts()]),
  });
  readonly #cards = computed(() => (this.data.hasValue() ? this.data.value()[0] : []));

  protected readonly currencies = computed(() => currenciesOf(this.#cards()));
  protected readonly currentCurr = linkedSignal(() => firstCurrency(this.#cards()));
  protected readonly suitable = computed(() => offersIn(this.currentCurr(), this.#cards()));
  protected readonly activeCard = signal<NewCardProduct | undefined>(undefined);
  protected readonly productInfos = computed(() => getRecords(this.activeCard()?.productInfos));
  protected readonly conditions = computed(() => {
    const card = this.activeCard();
    if (!card || !this.data.hasValue()) return [];
    const [, { settings }] = this.data.value();
    return getNewCardConditions(card, settings.reserveAmount);
  });

  constructor() {
    effect(() => {
      if (!this.data.isLoading() && !this.#cards().length) this.titleChange.emit('Карты');
    });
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
