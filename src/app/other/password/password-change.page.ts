import { Component } from '@angular/core';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { PasswordChangeComponent } from './password-change.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/password-change': undefined;
  }
}

@Component({
  selector: 'page-password-change',
  imports: [PageComponent, PasswordChangeComponent],
  template: ` <app-page title="Сменить пароль" backBtn noScroll><app-password-change /></app-page> `,
})
export class PasswordChangePage extends BasePage {}
