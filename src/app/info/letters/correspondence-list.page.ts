import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { TabBarConfig } from '@app/shared/components/tab-bar/tab-bar.types';
import { CorrespondenceListComponent } from './correspondence-list.component';

interface State {
  /** Opens the letter that the customer must read. */
  required?: boolean;
  /** When set, the list is a tab of the app, and not a page over another. */
  mode?: string;
}

@Component({
  selector: 'page-correspondence-list',
  imports: [CorrespondenceListComponent, PageComponent],
  template: `
    <app-page
      title="Переписка с банком"
      backBtn
      noScroll
      [tabBar]="tabBarConfig"
      [customBackBtnFunction]="tabBarConfig ? mobileBack : undefined"
    >
      <app-correspondence-list [required]="required" />
    </app-page>
  `,
})
export class CorrespondenceListPage {
  readonly #navigation = inject(NavigationService);
  readonly #state = this.#navigation.state<State>() ?? {};

  protected readonly required = !!this.#state.required;
  protected readonly tabBarConfig: TabBarConfig | null = this.#state.mode
    ? { active: 'other/correspondence-list', tabBar: 'main' }
    : null;

  readonly mobileBack = (): unknown =>
    this.#navigation.root('payments', undefined, { animated: true, animationDirection: 'back' });
}
