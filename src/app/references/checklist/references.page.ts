import { Component } from '@angular/core';
import { PageComponent } from '@app/shared/components/page/page.component';
import { type ReferenceListEntry, ReferencesListComponent } from './references-list.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/references': { readonly references: readonly ReferenceListEntry[] };
  }
}

@Component({
  selector: 'page-references',
  imports: [PageComponent, ReferencesListComponent],
  template: ` <app-page title="Выберите справки" backBtn noScroll><app-references-list /></app-page> `,
})
export class ReferencesPage {}
