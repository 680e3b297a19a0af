import { Component } from '@angular/core';
import { PageComponent } from '@app/shared/components/page/page.component';
import { RfclNotificationComponent } from './rfcl-notification.component';

@Component({
  selector: 'page-rfcl-notification',
  imports: [PageComponent, RfclNotificationComponent],
  template: ` <app-page backBtn defaultPadding withoutHeader showMediumBg><app-rfcl-notification /></app-page> `,
})
export class RfclNotificationPage {}
