import { Component, inject, viewChild } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { ReorderTemplatesComponent } from './reorder-templates.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    /** `clearSearchValue` runs once the new order is saved. */
    'favourites/reorder': { clearSearchValue?: () => void };
  }
}

@Component({
  selector: 'page-reorder-templates',
  imports: [PageComponent, ReorderTemplatesComponent],
  template: `
    <app-page title="Последовательность" backBtn noScroll [iconBtns]="iconBtns" (iconClicked)="confirm()">
      <app-reorder-templates />
    </app-page>
  `,
})
export class ReorderTemplatesPage extends BasePage {
  readonly #done = inject(NavigationService).state<'favourites/reorder'>()?.clearSearchValue;

  protected readonly iconBtns = ['success'];
  protected readonly list = viewChild.required(ReorderTemplatesComponent);

  protected confirm(): void {
    void this.list().confirmReorderTemplates(this.#done);
  }
}
