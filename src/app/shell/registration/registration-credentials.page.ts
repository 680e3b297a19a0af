import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { RegistrationCredentialsComponent } from './registration-credentials.component';
import type { RegistrationAnswer } from './registration-personal.service';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'registration/credentials': { readonly data: RegistrationAnswer };
  }
}

@Component({
  selector: 'page-registration-credentials',
  imports: [PageComponent, RegistrationCredentialsComponent],
  template: `
    <app-page title="Регистрация / Восстановление" backBtn>
      @if (state?.data; as data) {
        <app-registration-credentials [docId]="data.docId" [clientUuid]="data.clientUuid" />
      }
    </app-page>
  `,
})
export class RegistrationCredentialsPage extends BasePage {
  protected readonly state = inject(NavigationService).state<'registration/credentials'>();
}
