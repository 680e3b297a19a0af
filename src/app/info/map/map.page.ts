import { Component, inject, viewChild } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { TabBarConfig } from '@app/shared/components/tab-bar/tab-bar.types';
import { MapContainerComponent, type MapNavigationState } from './map-container.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/map': MapNavigationState | undefined;
  }
}

/** Offices and machines of the bank. Open to everybody, also before the sign-in. */
@Component({
  selector: 'page-map',
  imports: [MapContainerComponent, PageComponent],
  template: `
    <app-page
      title="Отделения"
      filterBtn
      noScroll
      pageSearch
      [backBtn]="!!state"
      [tabBar]="tabBarConfig"
      (filterClicked)="container().openFilter()"
      (searchFocused)="container().onSearchFocused()"
      (searchValue)="container().search($event)"
    >
      <app-map-container [state]="state" />
    </app-page>
  `,
})
export class MapPage {
  protected readonly state = inject(NavigationService).state<'other/map'>();
  protected readonly tabBarConfig: TabBarConfig | null = this.state?.tabBarDisabled
    ? null
    : { active: 'other/map', tabBar: 'login' };
  protected readonly container = viewChild.required(MapContainerComponent);
}
