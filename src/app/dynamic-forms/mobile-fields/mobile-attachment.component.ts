import { Component, computed, inject } from '@angular/core';
import { untilLeft } from '@app/core/navigation/until-left';
import { okLatin } from '@app/core/utils/button-texts';
import { getArray } from '@app/core/utils/values';
import { readFiles } from '@app/documents/shared/read-files';
import { pickFiles } from '@app/platform/file-picker';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { attached, hasFormat, pickedKilobytes } from '../engine/attached-files';
import { BaseFieldComponent } from '../engine/base-field.component';
import type { AttachedFile } from '../field-config.types';

/** An iPhone names its pictures "IMG_0412.jpeg" and "IMG_0413.PNG". */
const usual = (name: string): string => name.toLowerCase().replaceAll('jpeg', 'jpg');

/** The files that go with a form. */
@Component({
  selector: 'app-mobile-attachment',
  imports: [SvgIconComponent],
  template: `
    <span class="title">{{ title() }}</span>
    <div class="attach" [class.invalid]="invalid()" [class.locked]="locked()" [inert]="locked()">
      <button type="button" class="square" [disabled]="locked()" (click)="attachFile()">
        <app-svg-icon icon="attachment" />Прикрепить файлы
        @if (invalid()) {
          <span class="app-unseen">Ошибка</span>
        }
      </button>
      <p>{{ hint() }}</p>
    </div>
    @for (file of files(); track file) {
      <div class="file">
        <app-svg-icon icon="description" />
        <span>{{ file.name }}</span>
        @if (!locked()) {
          <button type="button" [attr.aria-label]="'Удалить ' + file.name" (click)="removeAttachment(file)">
            <app-svg-icon icon="close" />
          </button>
        }
      </div>
    }
  `,
  styles: `
    .title,
    p {
      margin: 0;
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
    .attach {
      display: flex;
      flex-wrap: wrap;
      gap: 12px;
      align-items: center;
      margin-top: 6px;
    }
    /* with large text it goes below the button */
    p {
      flex: 1 1 calc(150 * var(--app-letter-px));
    }
    .square {
      display: grid;
      gap: 4px;
      place-content: center;
      place-items: center;
      width: min-content;
      min-width: 88px;
      min-height: 88px;
      padding: 4px;
      border: 1px dashed var(--app-green);
      border-radius: var(--app-radius-m);
      background: none;
      color: var(--app-green-text);
      font: var(--app-type-small);
      text-align: center;
    }
    .locked {
      opacity: 0.4;
    }
    .invalid :is(p, .square) {
      border-color: var(--app-red);
      color: var(--app-red);
    }
    .file {
      display: flex;
      gap: 12px;
      align-items: center;
      min-height: var(--app-target);
      color: var(--app-ink-2);
    }
    .file span {
      flex: 1;
      min-width: 0;
      color: var(--app-green-text);
      font: var(--app-type-body);
      overflow-wrap: anywhere;
      text-decoration: underline;
    }
    .file button {
      display: grid;
      place-items: center;
      width: var(--app-target);
      height: var(--app-target);
      margin-right: -12px;
      padding: 0;
      background: none;
      color: inherit;
    }
  `,
})
export class MobileAttachmentComponent extends BaseFieldComponent {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #read = readFiles();

  protected readonly files = computed(() => getArray(this.value()) as AttachedFile[]);
  /** In kilobytes; not a number without a limit. */
  protected readonly fileSize = computed(() => parseFloat(String(this.config().attachment.fileMaxSize)));
  readonly #fileFormats = computed(() => {
    const formats = this.config().attachment.fileAvailableExpansion;
    return formats?.length ? formats : undefined;
  });
  protected readonly hint = computed(() => {
    const { tooltip } = this.component();
    if (tooltip) return tooltip;
    const formats = this.#fileFormats();
    const size = this.fileSize();
    return [
      'Загрузите сканы или фотографии подписанного документа.',
      formats && `Формат файлов: ${String(formats)}.`,
      size && `Максимальный размер файлов вложений: ${size} Кбайт.`,
    ]
      .filter(Boolean)
      .join(' ');
  });

  protected async attachFile(): Promise<void> {
    await this.#onFileInput(await this.#here(pickFiles()));
  }

  async #onFileInput(picked: readonly File[]): Promise<void> {
    const allowed = this.#fileFormats();
    const formats = typeof allowed === 'string' ? usual(allowed) : allowed?.map(usual);
    const files = picked.filter(({ name }) => hasFormat(usual(name), formats));
    const errors = Array<string>(picked.length - files.length).fill('Неподдерживаемый тип файла!');
    if (pickedKilobytes(files.map(attached)) > this.fileSize()) {
      errors.push(`Превышен максимальный размер вложения: ${this.fileSize()} Кбайт.`);
    } else if (files.length) {
      const read = await this.#read(files);
      if (read.length) this.write([...this.files(), ...read]);
    }
    // An alert replaces the one before it, so each waits until the previous one is closed.
    for (const header of errors) {
      await this.#alerts.showAlert({ header, buttons: [okLatin] });
      if (!(await this.#here(this.#alerts.closed()))) return;
    }
  }

  /** Removes by file, not by index: a quick second tap may hit a row that has not been redrawn yet. */
  protected removeAttachment(file: AttachedFile): void {
    this.write(this.files().filter((one) => one !== file));
  }
}
