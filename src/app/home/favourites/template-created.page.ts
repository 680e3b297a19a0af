import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { TemplateCreatedState } from '@app/documents/templates.types';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { TemplateCreatedComponent } from './template-created.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'favourites/created': TemplateCreatedState;
  }
}

/** A payment has become a template, or a template a regular payment. */
@Component({
  selector: 'page-template-created',
  imports: [PageComponent, TemplateCreatedComponent],
  template: `
    <app-page backBtn noScroll title="Успешно">
      <app-template-created
        [id]="state.id"
        [templateName]="state.templateName"
        [nearestExecutionDate]="state.nearestExecutionDate"
        [planMode]="!!state.planMode"
        [docType]="state.docType"
        [redirect]="state.continue"
      />
    </app-page>
  `,
})
export class TemplateCreatedPage extends BasePage {
  protected readonly state = inject(NavigationService).state<'favourites/created'>() ?? {};
}
