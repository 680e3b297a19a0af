import { Injectable, Pipe, type PipeTransform } from '@angular/core';

/** "*" and the last four characters. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'cardNumber' })
export class CardNumberPipe implements PipeTransform {
  transform<T extends string | null | undefined>(number: T): string | T {
    return number ? `*${number.slice(-4)}` : number;
  }
}
