import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { ScreenLoading } from '@app/core/loader/screen-loading';
import { PageComponent } from '@app/shared/components/page/page.component';
import { NewCreditService } from '../new-credit.service';
import { NewCreditComponent } from './new-credit.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'product/new-product/credit-list': undefined;
  }
}

/** All kinds of credit. */
@Component({
  selector: 'page-new-credit-list',
  imports: [LoadAgainComponent, NewCreditComponent, PageComponent],
  template: `
    <app-page backBtn defaultPadding title="Кредиты" [customBackground]="31">
      @for (type of loading.data()?.creditTypes; track type.id) {
        <button type="button" (click)="goCreditTypeDetails(type.id)">
          <app-new-credit [title]="type.caption ?? ''" [image]="type.mobileImageUrl" />
        </button>
      }
      @if (loading.failed()) {
        <app-load-again (again)="loading.load()" />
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
      border-radius: var(--app-radius-m);
      background: none;
      box-shadow: var(--app-shadow-card);
    }
    button + button {
      margin-top: 16px;
    }
  `,
})
export class NewCreditListPage {
  readonly #credits = inject(NewCreditService);
  readonly #navigation = inject(NavigationService);

  protected readonly loading = new ScreenLoading(() => this.#credits.getNewCreditData(), { button: okCyrillicSmall });

  protected goCreditTypeDetails(id: string): void {
    void this.#navigation.forward('product/new-product/credit-details', { id });
  }
}
