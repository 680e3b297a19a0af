import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { TabState } from '@app/core/navigation/page-states';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { TabBarConfig } from '@app/shared/components/tab-bar/tab-bar.types';
import { CorrespondenceListComponent } from './correspondence-list.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    /** With `required` it opens the letter that the customer must read. */
    'other/correspondence-list': { readonly required: true } | TabState | undefined;
  }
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
  readonly #state = this.#navigation.state<'other/correspondence-list'>() ?? {};

  protected readonly required = 'required' in this.#state;
  protected readonly tabBarConfig: TabBarConfig | null =
    'mode' in this.#state ? { active: 'other/correspondence-list', tabBar: 'main' } : null;

  readonly mobileBack = (): unknown =>
    this.#navigation.root('payments', undefined, { animated: true, animationDirection: 'back' });
}
