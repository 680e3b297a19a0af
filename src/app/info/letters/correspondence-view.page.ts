import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { MailMessage } from '../correspondence.types';
import { CorrespondenceViewComponent } from './correspondence-view.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/correspondence-view': { readonly mail: MailMessage };
  }
}

@Component({
  selector: 'page-correspondence-view',
  imports: [CorrespondenceViewComponent, PageComponent],
  template: `
    <app-page backBtn noScroll [title]="mail?.docType === 'mail2bank' ? 'Письмо в банк' : 'Письмо из банка'">
      @if (mail) {
        <app-correspondence-view [mail]="mail" />
      }
    </app-page>
  `,
})
export class CorrespondenceViewPage {
  protected readonly mail = inject(NavigationService).state<'other/correspondence-view'>()?.mail;
}
