/*
 * Turns the keys of the fields into Russian texts from a fixed table, for templates through the
 * pipe and for code through the function.
 */
import { Pipe, type PipeTransform } from '@angular/core';

/**
 * Keys are matched whole, with case and punctuation: "All" is found, "all" comes back unchanged.
 */
const russian = new Map([
  ['All', 'Все'],
  ['Attach files', 'Прикрепить файлы'],
  [
    'Before downloading, make sure that the images are of high quality.',
    'Перед загрузкой убедитесь, что изображения хорошего качества.',
  ],
  ['Corr bank name', 'Наименование банка'],
  ['corrBankBikName', 'Наименование банка'],
  ['Enter data', 'Введите данные'],
  ['Maximum attachment size', 'Максимальный размер вложения'],
  ['Not from options', 'Выберите значение из списка'],
  ['Nothing chosen', 'Ничего не выбрано'],
  ['Select date', 'Выберите дату'],
  ['Select time', 'Выберите время'],
  ['Unsupported file type!', 'Неподдерживаемый тип файла!'],
  ['Upload scans or photos of the signed document.', 'Загрузите сканы или фотографии подписанного документа.'],
  ['Valid formats:', 'Допустимые форматы:'],
]);

/** The text behind a key of the web fields. A key without one is shown as it is. */
export const translate = (key: string | null | undefined): string => russian.get(key ?? '') ?? key ?? '';

/**
 * A pure pipe: Angular calls it again only when the key changes, which suffices because the table
 * doesn't change while the app runs.
 */
@Pipe({ name: 'translate' })
export class TranslatePipe implements PipeTransform {
  readonly transform = translate;
}
