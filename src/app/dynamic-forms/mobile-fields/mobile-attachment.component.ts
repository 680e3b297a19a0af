import { Component, computed, inject } from '@angular/core';
import { untilLeft } from '@app/core/navigation/until-left';
import { okLatin } from '@app/core/utils/button-texts';
import { pickFiles } from '@app/platform/file-picker';
import { AlertsService } from '@app/shared/components/alerts/alerts.service';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { BaseFieldComponent } from '../engine/base-field.component';
import type { AttachedFile } from '../field-config.types';

/** The files that go with a form. */
@Component({
  selector: 'app-mobile-attachment',
  imports: [SvgIconComponent],
  template: `
    <span class="title">{{ title() }}</span>
    <div class="attach" [class.invalid]="invalid()" [class.locked]="locked()">
      <button type="button" class="square" [disabled]="locked()" (click)="attachFile()">
        <app-svg-icon icon="attachment" />Прикрепить файлы
      </button>
      <p>{{ hint() }}</p>
    </div>
    @for (attached of files(); track $index) {
      <div class="file">
        <app-svg-icon icon="description" />
        <span>{{ attached.name }}</span>
        @if (!locked()) {
          <button type="button" [attr.aria-label]="'Удалить ' + attached.name" (click)="removeAttachment($index)">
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
      display: grid;
      grid-template-columns: 88px 1fr;
      gap: 12px;
      align-items: center;
      margin-top: 6px;
    }
    .square {
      display: grid;
      gap: 4px;
      place-content: center;
      place-items: center;
      height: 88px;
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
      padding: 0;
      background: none;
      color: inherit;
    }
  `,
})
export class MobileAttachmentComponent extends BaseFieldComponent {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();

  protected readonly files = computed(() => (this.value() as readonly AttachedFile[] | null | undefined) ?? []);
  /** In kilobytes; not a number without a limit. */
  protected readonly fileSize = computed(() => parseFloat(String(this.config().attachment.fileMaxSize)));
  protected readonly hint = computed(() => {
    const { tooltip } = this.config().component;
    if (tooltip) return tooltip;
    const formats = this.config().attachment.fileAvailableExpansion;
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
    const picked = await this.#here(pickFiles());
    const files = picked.filter(({ name }) => this.#isKnown(name));
    for (let refused = picked.length - files.length; refused > 0; refused--) {
      await this.#showErrorAlert('Неподдерживаемый тип файла!');
      await this.#alerts.closed();
    }
    const size = files.reduce((sum, file) => sum + file.size, 0) / 1024;
    if (size > this.fileSize()) {
      await this.#showErrorAlert(`Превышен максимальный размер вложения: ${this.fileSize()} Кбайт.`);
    } else if (files.length) {
      this.write([...this.files(), ...files.map((file): AttachedFile => ({ name: file.name, file }))]);
    }
  }

  protected removeAttachment(index: number): void {
    this.write(this.files().toSpliced(index, 1));
  }

  #isKnown(name: string): boolean {
    const ending = name.includes('.') ? name.slice(name.lastIndexOf('.') + 1) : '';
    return !!ending && (this.config().attachment.fileAvailableExpansion?.includes(ending) ?? true);
  }

  #showErrorAlert(header: string): Promise<void> {
    return this.#alerts.showAlert({ header, buttons: [okLatin] });
  }
}
