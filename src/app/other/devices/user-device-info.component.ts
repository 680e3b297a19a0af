import { Component, inject } from '@angular/core';
import type { TrustedDevice } from '@app/core/customer/user-data.types';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/user-device-info': { readonly device: TrustedDevice };
  }
}

@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'user-device-info',
  imports: [PageComponent],
  template: `
    <app-page backBtn defaultPadding [title]="userDevice?.name">
      <dl>
        <dt>Идентификатор</dt>
        <dd>{{ userDevice?.id }}</dd>
        <dt>Наименование</dt>
        <dd>{{ userDevice?.name }}</dd>
        <dt>Время последнего доступа</dt>
        <dd>{{ userDevice?.lastLoginTime }}</dd>
      </dl>
    </app-page>
  `,
  styles: `
    dl {
      margin: 20px 0 0;
    }
    dt {
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
    dd {
      margin: 0 0 20px;
      font: var(--app-type-body);
      overflow-wrap: anywhere;
    }
  `,
})
export class UserDeviceInfoComponent extends BasePage {
  protected readonly userDevice = inject(NavigationService).state<'other/user-device-info'>()?.device;
}
