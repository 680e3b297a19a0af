import { Component, inject, viewChild } from '@angular/core';
import type { ViewWillEnter, ViewWillLeave } from '@ionic/angular/common';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { TabState } from '@app/core/navigation/page-states';
import { keyboard } from '@app/platform/keyboard';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { TabBarConfig } from '@app/shared/components/tab-bar/tab-bar.types';
import { DesktopOperationsComponent } from './desktop-operations.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    operations: TabState | undefined;
  }
}

/** The history tab. */
@Component({
  selector: 'page-operations',
  imports: [DesktopOperationsComponent, PageComponent],
  template: `
    <app-page
      withoutHeader
      noScroll
      [fixed]="true"
      [timeoutKeyboard]="true"
      [tabBar]="tabBarConfig"
      [customBackBtnFunction]="back"
    >
      <app-desktop-operations />
    </app-page>
  `,
})
export class OperationsPage extends BasePage implements ViewWillEnter, ViewWillLeave {
  readonly #navigation = inject(NavigationService);

  protected readonly tabBarConfig: TabBarConfig = { active: 'operations', tabBar: 'main' };

  protected readonly operations = viewChild.required(DesktopOperationsComponent);

  ionViewWillEnter(): void {
    this.operations().load();
    keyboard.leaveRoomToPage(true);
  }

  /** Also when another page comes over this one: a form there needs the phone's own way. */
  ionViewWillLeave(): void {
    keyboard.leaveRoomToPage(false);
  }

  protected readonly back = (): void => {
    void this.#navigation.root('home', undefined, { animated: true, animationDirection: 'back' });
  };
}
