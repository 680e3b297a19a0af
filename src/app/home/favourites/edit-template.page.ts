import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { EditTemplateComponent } from './edit-template.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'favourites/edit': { id: string };
  }
}

@Component({
  selector: 'page-edit-template',
  imports: [EditTemplateComponent, PageComponent],
  template: `
    <app-page title="Избранное" backBtn noScroll>
      @if (id) {
        <app-edit-template [id]="id" />
      }
    </app-page>
  `,
})
export class EditTemplatePage extends BasePage {
  protected readonly id = inject(NavigationService).state<'favourites/edit'>()?.id;
}
