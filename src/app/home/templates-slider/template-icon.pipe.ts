import { Pipe, type PipeTransform } from '@angular/core';

/** By the document that a template makes: its icon in the strip, and in a list ("mini"). */
const icons: Partial<Record<string, readonly [strip: string, mini: string]>> = {
  doc_pay_transfer_rur: ['template-rur', 'rub-filled'],
  doc_pay_transfer_curr: ['template-curr', 'dollar'],
  doc_pay_selffree: ['template-selffree', 'card2card'],
  best2pay_transfer: ['template-selffree', 'card2card'],
  doc_service: ['template-service', 'balance-wallet'],
  doc_pay_credit: ['template-credit', 'percent-bag'],
  doc_pay_selfconv: ['template-selfconv', 'favourite-selfconv'],
};
const unknown = ['template-logo', 'logo'] as const;

@Pipe({ name: 'templateIcon' })
export class TemplateIconPipe implements PipeTransform {
  transform(docType: string, mode?: 'mini'): string {
    return (icons[docType] ?? unknown)[mode ? 1 : 0];
  }
}
