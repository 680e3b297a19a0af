/*
 * Keeps the list of attached files and tells the parent about changes to it. Picked files are
 * checked by name against the formats, wrapped and appended; removal filters the list. Both ways
 * end in #report, which updates the shown list before it emits. A list from the parent replaces
 * the local one.
 */
import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { untilLeft } from '@app/core/navigation/until-left';
import { pickFiles } from '@app/platform/file-picker';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { attached, type Formats, hasFormat } from '@app/dynamic-forms/engine/attached-files';
import type { AttachedFile } from '@app/dynamic-forms/field-config.types';
import { UtilTruncatePipe } from '../pipes/util-truncate.pipe';
import { HelpIconComponent } from './help-icon.component';
import { ToastService } from './toast.service';
import { TranslatePipe } from './translate';

type Files = readonly AttachedFile[];

/** A box to attach files to and take them from, with what the customer should know beside it. */
@Component({
  selector: 'app-attachments',
  imports: [HelpIconComponent, SvgIconComponent, TranslatePipe, UtilTruncatePipe],
  templateUrl: './file-attachments.component.html',
  styleUrl: './file-attachments.component.css',
})
export class FileAttachmentsComponent {
  readonly #here = untilLeft();
  readonly #toasts = inject(ToastService);

  readonly tooltip = input<string>();
  readonly height = input<number>();
  readonly width = input(300);
  readonly formats = input<Formats>();
  /** With this many files no more can be added. Files picked together are all taken, even beyond the limit. */
  readonly limitNumber = input(Infinity);
  readonly limits = input<string>();
  /** Each list takes the place of what is shown. */
  readonly prefillData = input<Files>();
  readonly disabled = input(false);

  readonly fileListChanged = output<Files>();
  readonly fileRemoved = output<AttachedFile>();

  protected readonly files = linkedSignal<Files | undefined, Files>({
    source: this.prefillData,
    // While no list is given, what is shown stays, or an empty list at the start.
    computation: (given, before) => given ?? before?.value ?? [],
  });
  /**
   * Without a height this gives 160 - 60 = 100.
   */
  protected readonly getHeight = computed(() => (this.height() ?? 160) - 60);

  protected async onFileInput(): Promise<void> {
    const picked = await this.#here(pickFiles());
    // Nothing was picked, so no event goes out.
    if (!picked.length) return;
    // Read after the wait, so changes made while the picker was open are kept. A copy, because the
    // signal reports only a new array as a change.
    const files = [...this.files()];
    for (const file of picked) {
      if (hasFormat(file.name, this.formats())) files.push(attached(file));
      else this.#toasts.show('Unsupported file type!', 'error');
    }
    this.#report(files);
  }

  /**
   * Emits the removed entry first, then the remaining list. Entries are compared by identity, so
   * another one with the same name stays.
   */
  protected removeFile(entry: AttachedFile): void {
    this.fileRemoved.emit(entry);
    this.#report(this.files().filter((file) => file !== entry));
  }

  #report(files: Files): void {
    this.files.set(files);
    this.fileListChanged.emit(files);
  }
}
