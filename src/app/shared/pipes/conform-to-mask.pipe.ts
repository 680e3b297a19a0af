import { Injectable, Pipe, type PipeTransform } from '@angular/core';
import { conformToMask, type InputMask } from '@app/core/utils/masks';

/** A value as a masked field shows it; without a mask as it is. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'conformToMask' })
export class ConformToMaskPipe implements PipeTransform {
  transform(value: string | number | null | undefined, mask: InputMask | false | null | undefined): string {
    const text = String(value ?? '');
    return mask && text ? conformToMask(text, mask) : text;
  }
}
