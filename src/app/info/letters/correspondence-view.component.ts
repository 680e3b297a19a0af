import { Component, inject, input, type OnInit } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { CorrespondenceService } from '../correspondence.service';
import type { MailAttachment, MailMessage } from '../correspondence.types';
import { AttachmentRowComponent } from './attachment-row.component';

/** One letter with its files. */
@Component({
  selector: 'app-correspondence-view',
  imports: [AttachmentRowComponent, ButtonBlockComponent],
  template: `
    <app-button-block
      buttonText="Ответить"
      footerShadow
      height100
      [buttonDisplay]="isFromBank()"
      (buttonClicked)="response()"
    >
      <h2>{{ mail().caption }}</h2>
      <time>{{ mail().createstamp }}</time>
      <p>{{ mail().description }}</p>
      @for (attachment of mail().attachments; track attachment.id) {
        <app-attachment-row [name]="attachment.fileName" (opened)="getAttachment(attachment)" />
      }
    </app-button-block>
  `,
  styles: `
    h2 {
      margin: 20px 16px 4px;
      font: var(--app-type-headline);
      overflow-wrap: anywhere;
    }
    time {
      margin-inline: 16px;
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
    p {
      margin: 16px 16px 24px;
      font: var(--app-type-body);
      overflow-wrap: anywhere;
      white-space: pre-line;
    }
  `,
})
export class CorrespondenceViewComponent implements OnInit {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(CorrespondenceService);

  readonly mail = input.required<MailMessage>();

  protected readonly isFromBank = (): boolean => this.mail().docType === 'mail2client';

  ngOnInit(): void {
    const { id, unread } = this.mail();
    if (this.isFromBank() && unread !== false) void this.#service.readMail(id);
  }

  protected async getAttachment({ id, fileName, type }: MailAttachment): Promise<void> {
    const file = this.#service.getAttachment(this.mail().id, id, fileName, type);
    try {
      await this.#here(this.#loader.during(file));
    } catch (error) {
      await this.#alerts.showFailure(error);
    }
  }

  protected response(): void {
    void this.#navigation.forward('other/correspondence-create', { original: this.mail() });
  }
}
