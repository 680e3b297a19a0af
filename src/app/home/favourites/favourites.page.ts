import { Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { TemplatesService } from '@app/documents/templates.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { RefreshEvent } from '@app/shared/components/page/page.types';
import { TemplatesListComponent } from './templates-list.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    favourites: undefined;
  }
}

@Component({
  selector: 'page-favourites',
  imports: [PageComponent, TemplatesListComponent],
  template: `
    <app-page
      title="Избранное"
      backBtn
      pageSearch
      refresher
      [iconBtns]="reorderIcon()"
      (searchValue)="search.set($event)"
      (refresh)="refresh($event)"
      (iconClicked)="goReorderTemplatesPage()"
    >
      <app-templates-list [search]="search()" />
    </app-page>
  `,
})
export class FavouritesPage extends BasePage {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(TemplatesService);
  readonly #templates = toSignal(this.#service.templates$);

  protected readonly search = signal('');
  /** There is nothing to put in order without favourites. */
  protected readonly reorderIcon = computed(() => (this.#templates()?.length ? ['sort'] : []));

  protected async refresh(event: RefreshEvent): Promise<void> {
    await this.#here(this.#service.refreshTemplates(event)).catch((error) => this.#alerts.showFailure(error));
  }

  protected goReorderTemplatesPage(): void {
    void this.#navigation.forward('favourites/reorder', {});
  }
}
