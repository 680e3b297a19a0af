import { Component } from '@angular/core';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SbpComponent } from './sbp.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/sbp': undefined;
  }
}

/** A ruble transfer by phone number. */
@Component({
  selector: 'page-sbp',
  imports: [PageComponent, SbpComponent],
  template: `<app-page backBtn noScroll title="По номеру телефона"><app-sbp /></app-page>`,
})
export class SbpPage extends BasePage {}
