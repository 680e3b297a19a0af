import { Component, inject, input, type OnInit, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { confirmCancel, isSilent } from '@app/core/api/silent-errors';
import { controlSignals } from '@app/core/forms/control-signals';
import { oneAtATime } from '@app/core/loader/one-at-a-time';
import { readStep } from '@app/core/navigation/headings';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { failureText } from '@app/core/utils/errors';
import type { Attachment } from '@app/documents/documents.types';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import { readFiles } from '@app/documents/shared/read-files';
import { pickFiles } from '@app/platform/file-picker';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { FormInputComponent } from '@app/shared/components/form-input/form-input.component';
import { CorrespondenceService, FilesMissing } from '../correspondence.service';
import type { MailMessage } from '../correspondence.types';
import { AttachmentRowComponent } from './attachment-row.component';

const list = 'other/correspondence-list';

/** Kilobytes in the units that the bank gives its limit in. */
const units: Readonly<Record<string, number>> = { KB: 1, MB: 1024 };

/** A letter to the bank, or the answer to one of its letters. */
@Component({
  selector: 'app-correspondence-create',
  imports: [AttachmentRowComponent, ButtonBlockComponent, FormInputComponent, ReactiveFormsModule],
  template: `
    <app-button-block
      buttonText="Отправить"
      footerShadow
      height100
      [buttonDisabled]="!valid() || sending()"
      [buttonLoading]="sending()"
      (buttonClicked)="send()"
    >
      <form [formGroup]="mailForm">
        <app-form-input formControlName="caption" label="Тема письма" [readonly]="!!original()" />
        <app-form-input formControlName="description" label="Текст письма" textarea />
      </form>
      @for (file of attachments(); track file) {
        <app-attachment-row removable [name]="file.name" (removed)="removeAttachment($index)" />
      }
    </app-button-block>
  `,
  styles: `
    form {
      display: grid;
      gap: 14px;
      padding: 16px 16px 24px;
    }
  `,
})
export class CorrespondenceCreateComponent implements OnInit {
  readonly #alerts = inject(AlertsService);
  readonly #flow = new DocumentFlow();
  readonly #here = untilLeft();
  readonly #navigation = inject(NavigationService);
  readonly #read = readFiles();
  readonly #service = inject(CorrespondenceService);
  readonly #settings = inject(ServerSettingsService);

  /** The letter that this one answers. */
  readonly original = input<MailMessage>();

  readonly mailForm = new FormGroup({
    caption: new FormControl('', { nonNullable: true, validators: Validators.required }),
    description: new FormControl('', { nonNullable: true, validators: Validators.required }),
  });
  protected readonly valid = controlSignals(this.mailForm).valid;
  protected readonly attachments = signal<readonly Attachment[]>([]);
  protected readonly sending = signal(false);

  /** The size limit for one pick of files, in kilobytes; none until the bank has told it. */
  #totalSize = Infinity;
  #totalSizeString = '';
  /** The words of the letter that has gone, with its files or without. */
  #sent?: string;

  ngOnInit(): void {
    const original = this.original();
    if (original) this.mailForm.controls.caption.setValue(`На: ${original.caption ?? ''}`);
    void this.#getAttachSettings().catch(() => undefined);
  }

  /** Whether the customer has written or attached something. */
  hasContent(): boolean {
    const { caption, description } = this.mailForm.getRawValue();
    return !!description || this.attachments().length > 0 || (!this.original() && !!caption);
  }

  /** The answer to its code was lost: nobody knows whether the letter has gone. */
  readonly mayBeSent = this.#flow.mayBeDone;

  /** Whether the letter, as it stands here, has gone to the bank. Only its files may be missing. */
  isSent(): boolean {
    return this.#sent === this.#words();
  }

  readonly showSent = oneAtATime(async () => {
    this.#service.setDirection('outbox');
    await this.#navigation.backTo(list, 'home');
  });

  async attachFile(): Promise<void> {
    if (this.sending()) return;
    const files = await this.#here(pickFiles());
    const size = files.reduce((sum, file) => sum + file.size, 0) / 1024;
    if (size > this.#totalSize) {
      await this.#showErrorAlert(`Превышен максимальный размер вложения: ${this.#totalSizeString}`);
      return;
    }
    const read = await this.#read(files);
    this.attachments.update((before) => [...before, ...read]);
  }

  protected removeAttachment(index: number): void {
    if (this.sending()) return;
    this.attachments.update((files) => files.toSpliced(index, 1));
    void readStep();
  }

  protected async send(): Promise<void> {
    if (this.sending()) return;
    this.sending.set(true);
    const words = this.#words();
    try {
      const { caption, description } = this.mailForm.getRawValue();
      const original = this.original();
      const text = original ? `${description}\n\n${quoted(original.description)}` : description;
      const mail = { caption, description: text, attachments: this.attachments() };
      await this.#here(this.#service.sendMail(mail, this.#flow));
    } catch (error) {
      this.sending.set(false);
      if (error instanceof FilesMissing) this.#sent = words;
      // A customer who cancels the code is told that the letter wasn't sent, if that is sure; the other silent failures
      // had their own alert.
      const isTold = error === confirmCancel ? this.#flow.mayBeDone() : isSilent(error);
      if (!isTold) await this.#showErrorAlert(failureText(error));
      return;
    }
    this.#sent = words;
    await this.showSent();
  }

  #words(): string {
    return JSON.stringify(this.mailForm.getRawValue());
  }

  async #getAttachSettings(): Promise<void> {
    const [sizeKey, unitKey] = ['ATTACH/MAX_TOTAL_SIZE', 'ATTACH/FILESIZE_UNIT'] as const;
    const settings = await this.#settings.getSettingsValues('SERVICES/FL', [sizeKey, unitKey]);
    const [size, unit] = [settings[sizeKey], String(settings[unitKey])];
    this.#totalSizeString = `${size} ${unit}`;
    this.#totalSize = Number(size) * (units[unit] ?? NaN) || Infinity;
  }

  #showErrorAlert(message: string): Promise<void> {
    return this.#alerts.showAlert({ header: 'Ошибка', message, buttons: [okCyrillicSmall] });
  }
}

const quoted = (text: string): string => text.replace(/^(?=.)/gm, '>> ');
