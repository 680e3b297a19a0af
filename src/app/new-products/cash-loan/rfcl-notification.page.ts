import { Component } from '@angular/core';
import { PageComponent } from '@app/shared/components/page/page.component';
import { RfclNotificationComponent } from './rfcl-notification.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'rfcl/notification': undefined;
  }
}

@Component({
  selector: 'page-rfcl-notification',
  imports: [PageComponent, RfclNotificationComponent],
  template: ` <app-page backBtn defaultPadding withoutHeader showMediumBg><app-rfcl-notification /></app-page> `,
})
export class RfclNotificationPage {}
