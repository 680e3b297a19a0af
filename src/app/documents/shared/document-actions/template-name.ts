import type { RepeatRecord } from '@app/documents/documents.types';
import type { ProductType } from '@app/accounts/products.types';

/** What the proposed names need to know of the customer. */
export interface NameSources {
  isOwnInn(inn: string): boolean;
  productType(id: string): ProductType | '';
  productName(id: string): string | undefined;
}

const toOwnProduct: Partial<Record<string, string>> = { account: 'На счёт', deposit: 'На вклад', card: 'На карту' };

/** The name proposed for a template made of this document; empty when nothing tells it. */
export function proposedTemplateName(
  { docType, docModel = {}, templateName }: RepeatRecord,
  sources: NameSources,
): string {
  const text = (field: string): string => String(docModel[field] ?? '');
  switch (docType) {
    case 'doc_service':
      return text('contactName') || text('serviceName');
    case 'doc_pay_selffree':
      return toOwnProduct[sources.productType(text('corrAccId'))] ?? '';
    case 'doc_pay_selfconv':
      return 'Обмен валюты';
    case 'doc_pay_transfer_rur':
      return payeeName(text, sources);
    case 'doc_pay_transfer_curr':
      return text('corrFullname');
    case 'doc_pay_credit':
      return `Погашение кредита ${text('creditName') || (sources.productName(text('corrAccId')) ?? '')}`.trim();
    case 'best2pay_transfer':
      return templateName ?? '';
    default:
      return '';
  }
}

function payeeName(text: (field: string) => string, { isOwnInn }: NameSources): string {
  const fullName = ['corrFirstname', 'corrSecondname', 'corrLastname'].map(text).filter(Boolean).join(' ');
  const direction = Number(text('corrDirection'));
  if (text('corrType') === 'FL') {
    if (direction === 1 && isOwnInn(text('corrInn'))) return 'Себе в другой банк';
    if (!text('registerStamp')) {
      if (direction === 2 || direction === 3) return fullName;
      if (direction === 4) return text('contactName') || fullName;
    }
  }
  return text('corrFullname') || fullName;
}
