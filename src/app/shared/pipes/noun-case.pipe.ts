import { Injectable, Pipe, type PipeTransform } from '@angular/core';
import { plural, type WordForms } from '@app/core/utils/words';

const nouns: Record<string, WordForms> = {
  операции: ['операция', 'операции', 'операций'],
  дни: ['день', 'дня', 'дней'],
  дней: ['дня', 'дней', 'дней'],
};

/** The form of a noun that agrees with the count; no text without a count. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'nounCase' })
export class NounCasePipe implements PipeTransform {
  transform(noun: string, count: string | number | null | undefined): string {
    const forms: WordForms | undefined = nouns[noun];
    return forms && Number(count) ? plural(count, forms) : '';
  }
}
