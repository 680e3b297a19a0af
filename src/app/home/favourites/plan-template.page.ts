import { Component, computed, inject, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { TemplatesService } from '@app/documents/templates.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { askToLeave } from '@app/shared/components/page/ask-to-leave';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { PlanTemplateComponent } from './plan-template.component';
import type { PlanTemplateState } from './plan-template.types';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'favourites/plan': PlanTemplateState;
  }
}

@Component({
  selector: 'page-plan-template',
  imports: [PageComponent, PlanTemplateComponent],
  template: `
    <app-page
      title="Повторять платеж"
      backBtn
      noScroll
      [customBackBtnFunction]="endedPayment() === undefined ? undefined : leave"
    >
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
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(TemplatesService);
  readonly #templates = toSignal(this.#service.templates$);

  protected readonly state = this.#navigation.state<'favourites/plan'>();
  /** The name of the payment that has to be resumed, while its old plan has ended and no new one is saved. */
  protected readonly endedPayment = computed(() => {
    const { id, resumeMode } = this.state ?? {};
    const template = resumeMode && this.#templates()?.find((one) => one.id === id);
    return template && template.status === 'new' ? template.name : undefined;
  });
  protected readonly form = viewChild(PlanTemplateComponent);

  protected readonly leave = async (): Promise<void> => {
    const mayBeSaved = !!this.form()?.mayBeSaved();
    // The bank may have saved the new plan although its answer never came.
    if (mayBeSaved) await this.#here(this.#loader.during(this.#service.refreshTemplates().catch(() => undefined)));
    const name = this.endedPayment();
    if (name !== undefined && !(await askToLeave(this.#alerts, endedText(name, mayBeSaved)))) return;
    await this.#navigation.leave();
  };
}

const endedText = (name: string, mayBeSaved: boolean): string =>
  mayBeSaved
    ? `Регулярный платёж «${name}» отменён, а новый, возможно, не сохранён: это покажет избранное.`
    : `Регулярный платёж «${name}» отменён, а новый не сохранён: сам он больше не выполнится.`;
