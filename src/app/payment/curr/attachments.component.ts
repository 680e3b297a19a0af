import { Component, model } from '@angular/core';
import { untilLeft } from '@app/core/navigation/until-left';
import type { Attachment } from '@app/documents/documents.types';
import { readFiles } from '@app/documents/shared/read-files';
import { pickFiles } from '@app/platform/file-picker';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { FileTypePipe } from '@app/shared/pipes/file-type.pipe';

/** The files that go to the bank with a transfer. */
@Component({
  selector: 'app-attachments',
  imports: [FileTypePipe, SvgIconComponent],
  template: `
    @for (item of attachments(); track item.file) {
      <div>
        <app-svg-icon icon="attachment" />
        <small>{{ item.name | fileType }}</small>
        <span>{{ item.name }}</span>
        <button type="button" [attr.aria-label]="'Удалить файл ' + item.name" (click)="removeAttachment($index)">
          <app-svg-icon icon="delete" />
        </button>
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
      padding: 0 16px;
    }
    div {
      display: flex;
      gap: 8px;
      align-items: center;
      min-height: 56px;
      border-bottom: 1px solid var(--app-line);
    }
    app-svg-icon {
      flex: none;
      color: var(--app-green);
    }
    small {
      flex: none;
      width: 40px;
      overflow: hidden;
      color: var(--app-ink-2);
      font: var(--app-type-micro);
      text-overflow: ellipsis;
      text-transform: uppercase;
    }
    span {
      flex: 1;
      min-width: 0;
      overflow: hidden;
      font: var(--app-type-body);
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    button {
      display: grid;
      flex: none;
      place-items: center;
      width: 44px;
      height: 44px;
      margin-inline-end: -10px;
      border: 0;
      background: none;
      cursor: pointer;
    }
    button app-svg-icon {
      color: var(--app-red);
    }
  `,
})
export class AttachmentsComponent {
  readonly #here = untilLeft();
  readonly #read = readFiles();

  /** In the order of picking. The same file picked twice stands there twice. */
  readonly attachments = model<readonly Attachment[]>([]);

  /** To be called in the tap itself. */
  async openFileManager(): Promise<void> {
    const files = await this.#read(await this.#here(pickFiles()));
    if (files.length) this.attachments.update((items) => [...items, ...files]);
  }

  removeAttachment(index: number): void {
    this.attachments.update((items) => items.filter((_, place) => place !== index));
  }
}
