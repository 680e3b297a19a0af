import { Component, computed, inject } from '@angular/core';
import { isPicked, pickedKilobytes } from '@app/dynamic-forms/engine/attached-files';
import { BaseFieldComponent } from '@app/dynamic-forms/engine/base-field.component';
import type { AttachedFile } from '@app/dynamic-forms/field-config.types';
import { FileAttachmentsComponent } from '../../kit/file-attachments.component';
import { ToastService } from '../../kit/toast.service';
import { translate, TranslatePipe } from '../../kit/translate';

/** The files that go with a form, as far as its size limit has room for them. */
@Component({
  selector: 'app-form-attachment-wrapper',
  imports: [FileAttachmentsComponent, TranslatePipe],
  template: `
    <h3>{{ component().title | translate }}{{ field().validators.length ? ' * ' : '' }}</h3>
    <app-attachments
      role="group"
      [attr.aria-label]="component().title | translate"
      [class.invalid]="wrong()"
      [class.touched]="invalid()"
      [width]="370"
      [height]="height()"
      [formats]="config().attachment.fileAvailableExpansion"
      [limitNumber]="1"
      [tooltip]="component().tooltip"
      [prefillData]="files()"
      [disabled]="locked()"
      (fileListChanged)="take($event)"
    />
  `,
  styleUrl: '../field-heading.css',
})
export class FormAttachmentWrapperComponent extends BaseFieldComponent {
  readonly #toasts = inject(ToastService);

  protected readonly files = computed(() => (this.value() || []) as readonly AttachedFile[]);
  /** Doesn't wait for a touch: an attempt to send the form marks the field, too. */
  protected readonly wrong = computed(() => {
    this.value();
    return this.control().invalid;
  });
  protected readonly height = computed(() => Number(this.config().attachment.height) || 152);

  protected take(reported: readonly AttachedFile[]): void {
    // NaN when there is no limit, so that no size exceeds it.
    const totalSize = parseFloat(String(this.config().attachment.fileMaxSize));
    const files = [...reported];
    const currentTotalSize = (): number => pickedKilobytes(files);
    while (currentTotalSize() > totalSize && files.some(isPicked)) files.splice(files.findLastIndex(isPicked), 1);
    if (files.length < reported.length) {
      this.#toasts.show(`${translate('Maximum attachment size')} ${totalSize} КБ`, 'error');
    }
    this.write(files);
  }
}
