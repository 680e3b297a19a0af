import { Pipe, type PipeTransform } from '@angular/core';
import { favouriteKind } from '@app/documents/shared/favourite-kinds';

/** The icon of a favourite in the strip, and in a list ("mini"), by the document that it makes. */
@Pipe({ name: 'templateIcon' })
export class TemplateIconPipe implements PipeTransform {
  transform(docType: string, mode?: 'mini'): string {
    const [strip, list] = favouriteKind(docType)?.icons ?? ['template-logo', 'logo'];
    return mode ? list : strip;
  }
}
