import { Component, inject, viewChild } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { MailMessage } from '../correspondence.types';
import { CorrespondenceCreateComponent } from './correspondence-create.component';

@Component({
  selector: 'page-correspondence-create',
  imports: [CorrespondenceCreateComponent, PageComponent],
  template: `
    <app-page title="Новое письмо" backBtn noScroll [iconBtns]="['attachment']" (iconClicked)="attachFile()">
      <app-correspondence-create [original]="original" />
    </app-page>
  `,
})
export class CorrespondenceCreatePage {
  protected readonly original = inject(NavigationService).state<{ original?: MailMessage }>()?.original;
  protected readonly form = viewChild.required(CorrespondenceCreateComponent);

  protected attachFile(): void {
    void this.form().attachFile();
  }
}
