import { inject, Injector, Injectable } from '@angular/core';
import { files } from '@app/platform/files';
import { isNativeBridgeAvailable } from '@app/platform/native';

/** The endings by which a phone finds the viewer, and the types that the bank tells in place of them. */
const types = new Map([
  ['pdf', 'application/pdf'],
  ['doc', 'application/msword'],
  ['docx', 'application/vnd.openxmlformats-officedocument.wordprocessingml.document'],
  ['xls', 'application/vnd.ms-excel'],
  ['xlsx', 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'],
  ['rtf', 'application/rtf'],
  ['txt', 'text/plain'],
  ['csv', 'text/csv'],
  ['zip', 'application/zip'],
  ['jpg', 'image/jpeg'],
  ['jpeg', 'image/jpeg'],
  ['png', 'image/png'],
  ['heic', 'image/heic'],
  ['mp4', 'video/mp4'],
]);

/** "application/pdf" for "Application/PDF; charset=utf-8". */
const bare = (type?: string | null): string => (type ?? '').replace(/;.*/, '').trim().toLowerCase();

const knownEndingOf = (type: string): string | undefined => [...types].find((known) => known.includes(type))?.[0];

/** Other types mostly end in the ending, too: "image/gif". */
const endingOf = (type: string): string | undefined => knownEndingOf(type) ?? /(?:^|\/)(\w+)$/.exec(type)?.[1];

/**
 * A name that came with a letter or from the bank, without anything that leads out of the folder or cuts an address
 * short. The data's own type counts where neither the name nor the bank's type tells the ending.
 */
function prepareFileName(name: string, type: string, dataType: string): string {
  const safe =
    name
      .replace(/[/\\#%?]/g, '')
      .replace(/^[\s.]+/, '')
      .replace(/\s+/g, '_') || 'file';
  // Digits alone are the end of a date.
  const [, own = ''] = /\.(\w*[a-z]\w*)$/i.exec(safe) ?? [];
  if (types.has(own.toLowerCase())) return safe;
  const ending = own ? knownEndingOf(type) : (endingOf(type) ?? endingOf(dataType));
  return ending ? `${safe}.${ending}` : safe;
}

/** Files that the customer gets from the bank. */
@Injectable({ providedIn: 'root' })
export class AttachmentService {
  readonly #injector = inject(Injector);

  /** On the phone: keeps the file in the cache folder and opens it in its viewer. In a browser: saves it. */
  async extractAttachment(data: Blob, fileName: string, type?: string | null): Promise<void> {
    if (!isNativeBridgeAvailable()) return files.download(fileName, data);
    let address: string;
    try {
      address = await files.write(prepareFileName(fileName, bare(type), bare(data.type)), data);
    } catch {
      return this.#warn('Не удалось сохранить файл');
    }
    try {
      await files.open(decodeURIComponent(address));
    } catch {
      await this.#warn('Нет подходящей программы для открытия файла данного формата');
    }
  }

  async #warn(text: string): Promise<void> {
    const { presentToast } = await import('../navigation/toast');
    await presentToast(this.#injector, { text, kind: 'warning', button: 'Закрыть' });
  }
}
