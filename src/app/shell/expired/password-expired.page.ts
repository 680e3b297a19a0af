import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { PasswordExpiredNavigationState } from '../sign-in.types';
import { PasswordExpiredComponent } from './password-expired.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    expired: PasswordExpiredNavigationState;
  }
}

@Component({
  selector: 'page-password-expired',
  imports: [PageComponent, PasswordExpiredComponent],
  template: `
    <app-page title="Пароль устарел!" backBtn>
      <app-password-expired [login]="state?.login ?? ''" [oldPassword]="state?.oldPassword ?? ''" />
    </app-page>
  `,
  // No white sheet: the whole page has the bank's colour.
  styles: `
    app-page {
      --app-paper: transparent;
    }
  `,
})
export class PasswordExpiredPage extends BasePage {
  protected readonly state = inject(NavigationService).state<'expired'>();
}
