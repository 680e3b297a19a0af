import { Injectable, Pipe, type PipeTransform } from '@angular/core';

const codes: Record<string, string> = { RUR: '810', RUB: '643', USD: '840', EUR: '978', GBP: '826', HUF: '348' };

/** The numeric code of a currency named by its letters. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'currencyCode' })
export class CurrencyCodePipe implements PipeTransform {
  transform(currency: string | number | null | undefined): string {
    const name = String(currency ?? '');
    return codes[name] ?? name;
  }
}
