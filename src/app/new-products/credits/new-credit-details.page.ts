import { Component, inject, resource, signal } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { NothingHereComponent } from '@app/shared/components/nothing-here/nothing-here.component';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SliderComponent } from '@app/shared/components/slider/slider.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { SafeHtmlDirective } from '@app/shared/pipes/safe-html.directive';
import { NewCreditService } from '../new-credit.service';
import type { CreditType } from './credit.types';
import { NewCreditComponent } from './new-credit.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'product/new-product/credit-details': { readonly id: string } | undefined;
  }
}

/** The advantages of each kind of credit, and the way to its application. */
@Component({
  selector: 'page-new-credit-details',
  imports: [
    ButtonBlockComponent,
    LoadAgainComponent,
    LoaderComponent,
    NewCreditComponent,
    NothingHereComponent,
    PageComponent,
    SafeHtmlDirective,
    SliderComponent,
    SvgIconComponent,
  ],
  template: `
    <app-page backBtn noScroll title="Кредиты">
      @if (data.isLoading()) {
        <app-loader />
      } @else if (data.hasValue() && !data.value().creditTypes.length) {
        <app-nothing-here icon="credit">Нет доступных продуктов для открытия</app-nothing-here>
      } @else if (data.hasValue()) {
        <app-button-block height100 buttonText="Заявка" (buttonClicked)="goNewCreditForm()">
          <app-slider
            aria-label="Кредиты"
            [slides]="data.value().creditTypes"
            [initialId]="id"
            (change)="current.set($event.item)"
          >
            <ng-template let-type>
              <app-new-credit sliderMode [title]="type.caption ?? ''" [image]="type.mobileImageUrl" />
            </ng-template>
          </app-slider>
          @if (current(); as type) {
            @for (info of type.productInfos; track $index) {
              <div class="info">
                @if (info.imageUrl) {
                  <img alt="" width="44" height="44" [src]="apiUrl + info.imageUrl" />
                } @else {
                  <app-svg-icon icon="logo" />
                }
                {{ info.description || info.caption }}
              </div>
              @if ($last) {
                <hr />
              }
            }
            <div class="description" [appSafeHtml]="type.description"></div>
          }
        </app-button-block>
      } @else {
        <app-load-again (again)="data.reload()" />
      }
    </app-page>
  `,
  styles: `
    app-slider {
      display: block;
      padding: 20px 0 8px;
    }
    .info {
      display: flex;
      gap: 12px;
      align-items: center;
      padding: 12px 16px 0;
    }
    app-svg-icon {
      --icon-size: 44px;
    }
    hr {
      height: 1px;
      margin: 16px 16px 0;
      background: var(--app-line);
    }
    .description {
      padding: 16px;
    }
  `,
})
export class NewCreditDetailsPage {
  readonly #credits = inject(NewCreditService);
  readonly #navigation = inject(NavigationService);

  /** The kind to begin with. */
  protected readonly id = this.#navigation.state<'product/new-product/credit-details'>()?.id;
  protected readonly apiUrl = inject(ApiService).API_URL;
  protected readonly data = resource({ loader: () => this.#credits.getNewCreditData() });
  protected readonly current = signal<CreditType | undefined>(undefined);

  protected goNewCreditForm(): void {
    const type = this.current();
    if (type) void this.#navigation.forward('product/new-product/credit-form', { id: type.id });
  }
}
