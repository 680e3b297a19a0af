import { Component, inject, signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { AlertsService } from '@app/shared/components/alerts/alerts.service';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderControlService } from '@app/shared/components/loader/loader-control.service';
import { PageComponent } from '@app/shared/components/page/page.component';
import { NewCreditService } from '../new-credit.service';
import type { CreditType } from './credit.types';
import { NewCreditComponent } from './new-credit.component';

/** All kinds of credit. */
@Component({
  selector: 'page-new-credit-list',
  imports: [LoadAgainComponent, NewCreditComponent, PageComponent],
  template: `
    <app-page backBtn defaultPadding title="Кредиты" [customBackground]="31">
      @for (type of creditTypes(); track type.id) {
        <button type="button" (click)="goCreditTypeDetails(type.id)">
          <app-new-credit [title]="type.caption ?? ''" [image]="type.mobileImageUrl" />
        </button>
      }
      @if (failed()) {
        <app-load-again (again)="load()" />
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
      border-radius: var(--app-radius-m);
      background: none;
      box-shadow: var(--app-shadow-card);
    }
  `,
})
export class NewCreditListPage {
  readonly #alerts = inject(AlertsService);
  readonly #credits = inject(NewCreditService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);

  protected readonly creditTypes = signal<readonly CreditType[]>([]);
  protected readonly failed = signal(false);

  constructor() {
    void this.load();
  }

  protected async load(): Promise<void> {
    this.failed.set(false);
    try {
      const { creditTypes } = await this.#here(this.#loader.during(this.#credits.getNewCreditData()));
      this.creditTypes.set(creditTypes);
    } catch (error) {
      this.failed.set(true);
      await this.#alerts.showFailure(error, okCyrillicSmall);
    }
  }

  protected goCreditTypeDetails(id: number): void {
    void this.#navigation.forward('product/new-product/credit-details', { id });
  }
}
