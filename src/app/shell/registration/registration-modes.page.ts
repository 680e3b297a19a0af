import { Component } from '@angular/core';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { RegistrationModesComponent } from './registration-modes.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    registration: undefined;
  }
}

@Component({
  selector: 'page-registration-modes',
  imports: [PageComponent, RegistrationModesComponent],
  template: `
    <app-page title="Регистрация / Восстановление" backBtn>
      <app-registration-modes />
    </app-page>
  `,
})
export class RegistrationModesPage extends BasePage {}
