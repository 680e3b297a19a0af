import { Component, inject } from '@angular/core';
import type { ViewDidEnter, ViewWillLeave } from '@ionic/angular/common';
import { AppHelper } from '@app/core/app/app-helper.service';
import { NavigationService, isSignIn } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { PinNavigationState } from '../sign-in.types';
import { PinComponent } from './pin.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    pin: PinNavigationState;
  }
}

@Component({
  selector: 'page-pin',
  imports: [PageComponent, PinComponent],
  template: `
    <app-page fixed noScroll withoutHeader>
      <app-pin />
    </app-page>
  `,
})
export class PinPage extends BasePage implements ViewDidEnter, ViewWillLeave {
  readonly #appHelper = inject(AppHelper);
  readonly #navigation = inject(NavigationService);

  ionViewDidEnter(): void {
    this.#appHelper.blockedNetworkDisconnectedAlert$.next(true);
  }

  ionViewWillLeave(): void {
    this.#appHelper.blockedNetworkDisconnectedAlert$.next(isSignIn(this.#navigation.current()));
  }
}
