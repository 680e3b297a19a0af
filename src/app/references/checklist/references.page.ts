import { Component } from '@angular/core';
import { PageComponent } from '@app/shared/components/page/page.component';
import { ReferencesListComponent } from './references-list.component';

@Component({
  selector: 'page-references',
  imports: [PageComponent, ReferencesListComponent],
  template: ` <app-page title="Выберите справки" backBtn noScroll><app-references-list /></app-page> `,
})
export class ReferencesPage {}
