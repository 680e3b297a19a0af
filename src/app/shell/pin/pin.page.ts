import { Component } from '@angular/core';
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
export class PinPage extends BasePage {}
