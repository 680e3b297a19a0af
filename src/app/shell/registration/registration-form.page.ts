import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { RegistrationFormComponent } from './registration-form.component';
import type { RegistrationSettings } from './registration-settings.service';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'registration/form': { readonly mode: number; readonly settings: RegistrationSettings };
  }
}

@Component({
  selector: 'page-registration-form',
  imports: [PageComponent, RegistrationFormComponent],
  template: `
    <app-page title="Регистрация / Восстановление" backBtn>
      @if (state) {
        <app-registration-form [mode]="state.mode" [settings]="state.settings" />
      }
    </app-page>
  `,
})
export class RegistrationFormPage extends BasePage {
  protected readonly state = inject(NavigationService).state<'registration/form'>();
}
