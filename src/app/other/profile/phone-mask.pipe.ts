import { Pipe, type PipeTransform } from '@angular/core';

/** "9161231032" as "+7******1032". */
@Pipe({ name: 'phoneMask' })
export class PhoneMaskPipe implements PipeTransform {
  transform<T>(phone: T): string | T {
    return typeof phone === 'string' && /^\d{10}$/.test(phone) ? `+7******${phone.slice(-4)}` : phone;
  }
}
