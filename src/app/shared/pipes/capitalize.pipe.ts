import { Pipe, type PipeTransform } from '@angular/core';
import { titleCaseWord } from '@app/core/utils/text';

@Pipe({ name: 'capitalize' })
export class CapitalizePipe implements PipeTransform {
  transform(text: string | null | undefined): string {
    return titleCaseWord(text ?? '');
  }
}
