import { Component, computed, DestroyRef, inject, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { exhaustMap, filter, take, takeUntil } from 'rxjs';
import { CustomerSession } from '@app/core/customer/customer-session';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { TemplatesService } from '@app/documents/templates.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { askToLeave } from '@app/shared/components/page/ask-to-leave';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { HomeTurn } from '../home-turn.service';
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
    this.#templates();
    return this.#ended();
  });
  protected readonly form = viewChild(PlanTemplateComponent);

  #isTold = false;

  constructor() {
    super();
    const [home, session] = [inject(HomeTurn), inject(CustomerSession)];
    // The lock or a link may take him away in between. Then he is told at home.
    inject(DestroyRef).onDestroy(() => {
      if (this.#isTold || this.#ended() === undefined) return;
      const told = home.free$.pipe(
        filter(Boolean),
        exhaustMap(() => this.#readPlans()),
        filter(() => home.free$.value),
        take(1),
        takeUntil(session.ended$),
      );
      told.subscribe(() => {
        const name = this.#ended();
        if (name === undefined) return;
        void this.#alerts.showAlert({ header: 'Внимание!', message: endedText(name), buttons: [okCyrillicSmall] });
      });
    });
  }

  protected readonly leave = async (): Promise<void> => {
    const mayBeSaved = !!this.form()?.mayBeSaved();
    if (mayBeSaved) await this.#here(this.#loader.during(this.#readPlans()));
    const name = this.endedPayment();
    if (name !== undefined && !(await askToLeave(this.#alerts, endedText(name, mayBeSaved)))) return;
    this.#isTold = true;
    await this.#navigation.leave();
  };

  /** The bank may have saved the new plan although its answer never came. */
  async #readPlans(): Promise<void> {
    await this.#service.refreshTemplates().catch(() => undefined);
  }

  #ended(): string | undefined {
    const { id, resumeMode } = this.state ?? {};
    const template = resumeMode && this.#service.templates$.value?.find((one) => one.id === id);
    return template && template.status === 'new' ? template.name : undefined;
  }
}

const endedText = (name: string, mayBeSaved = false): string =>
  mayBeSaved
    ? `Регулярный платёж «${name}» отменён, а новый, возможно, не сохранён: это покажет избранное.`
    : `Регулярный платёж «${name}» отменён, а новый не сохранён: сам он больше не выполнится.`;
