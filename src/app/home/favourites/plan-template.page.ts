import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { PlanTemplateComponent } from './plan-template.component';
import type { PlanTemplateState } from './plan-template.types';

@Component({
  selector: 'page-plan-template',
  imports: [PageComponent, PlanTemplateComponent],
  template: `
    <app-page title="Повторять платеж" backBtn noScroll>
      @if (state; as state) {
        <app-plan-template
          [templateId]="state.id"
          [resumeMode]="!!state.resumeMode"
          [data]="state.data"
          [redirect]="state.redirect"
        />
      }
    </app-page>
  `,
})
export class PlanTemplatePage extends BasePage {
  protected readonly state = inject(NavigationService).state<PlanTemplateState>();
}
