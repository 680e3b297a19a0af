import { Pipe, type PipeTransform } from '@angular/core';

/** The ending of a file name, as a label. */
@Pipe({ name: 'fileType' })
export class FileTypePipe implements PipeTransform {
  transform(fileName: string | null | undefined): string {
    return /[^.]\.([^.\s]+)$/.exec(fileName ?? '')?.[1] ?? '';
  }
}
