import { Component, inject, signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PageComponent } from '@app/shared/components/page/page.component';
import { NewCardDetailsComponent } from './new-card-details.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'product/new-product/card-details': { readonly initialId: number } | undefined;
  }
}

@Component({
  selector: 'page-new-card-details',
  imports: [NewCardDetailsComponent, PageComponent],
  template: `
    <app-page backBtn noScroll [title]="title()">
      <app-new-card-details [initialId]="initialId" (titleChange)="title.set($event)" />
    </app-page>
  `,
})
export class NewCardDetailsPage {
  protected readonly initialId = inject(NavigationService).state<'product/new-product/card-details'>()?.initialId;
  /** Replaced by the name of the card in view once the cards have loaded. */
  protected readonly title = signal('Загрузка...');
}
