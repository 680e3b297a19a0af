import { Component, inject, viewChild } from '@angular/core';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { Anew } from '@app/core/navigation/page-states';
import { askToLeave } from '@app/shared/components/page/ask-to-leave';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { MailMessage } from '../correspondence.types';
import { CorrespondenceCreateComponent } from './correspondence-create.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/correspondence-create': { readonly original: MailMessage } | Anew;
  }
}

@Component({
  selector: 'page-correspondence-create',
  imports: [CorrespondenceCreateComponent, PageComponent],
  template: `
    <app-page
      title="Новое письмо"
      backBtn
      noScroll
      [customBackBtnFunction]="leave"
      [iconBtns]="['attachment']"
      (iconClicked)="attachFile()"
    >
      <app-correspondence-create [original]="original" />
    </app-page>
  `,
})
export class CorrespondenceCreatePage {
  readonly #alerts = inject(AlertsService);
  readonly #navigation = inject(NavigationService);

  protected readonly original = this.#navigation.state<'other/correspondence-create'>()?.original;
  protected readonly form = viewChild.required(CorrespondenceCreateComponent);

  protected readonly leave = async (): Promise<void> => {
    const form = this.form();
    if (form.isSent()) return form.showSent();
    const text = `${form.mayBeSent() ? 'Возможно, письмо не отправлено' : 'Письмо ещё не отправлено'}. ${lostText}`;
    if (!form.hasContent() || (await askToLeave(this.#alerts, text))) await this.#navigation.leave();
  };

  protected attachFile(): void {
    void this.form().attachFile();
  }
}

const lostText = 'Если выйти, оно не сохранится.';
