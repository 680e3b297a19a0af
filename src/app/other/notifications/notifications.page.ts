import { Component, signal, viewChild } from '@angular/core';
import { keyboard } from '@app/platform/keyboard';
import { PageComponent } from '@app/shared/components/page/page.component';
import { NotificationsDeleteButtonsComponent } from './notifications-delete-buttons.component';
import { NotificationsListComponent } from './notifications-list.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/notifications': undefined;
  }
}

/** The pushes that this phone has received. */
@Component({
  selector: 'page-notifications',
  imports: [NotificationsDeleteButtonsComponent, NotificationsListComponent, PageComponent],
  template: `
    <app-page
      title="Уведомления"
      backBtn
      noScroll
      pageSearch
      (searchValue)="list().search($event)"
      (searchConfirm)="closeKeyboard()"
    >
      <app-notifications-list (deleteButtons)="showDeleteButtons.set($event)" />
      <app-notifications-delete-buttons
        [showDeleteButtons]="showDeleteButtons()"
        (deleteSelected)="list().deleteSelected()"
        (deleteAll)="list().deleteAll()"
      />
    </app-page>
  `,
})
export class NotificationsPage {
  protected readonly showDeleteButtons = signal(false);
  protected readonly list = viewChild.required(NotificationsListComponent);

  protected closeKeyboard(): void {
    void keyboard.hide();
  }
}
