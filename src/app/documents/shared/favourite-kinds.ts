import type { PageAddress, PageState } from '@app/core/navigation/page-states';
import type { ServerSettingKey } from '@app/core/settings/server-setting-keys';
import type { ProductType } from '@app/accounts/products.types';
import type { DocumentType, RepeatRecord } from '../documents.types';

/** What the proposed names need to know of the customer. */
export interface NameSources {
  isOwnInn(inn: string): boolean;
  productType(id: string): ProductType | '';
  productName(id: string): string | undefined;
}

type Text = (field: string) => string;

/** The pages that can be opened filled from a payment. */
type FormAddress = {
  [Address in PageAddress]: { template: Record<string, unknown> } extends PageState<Address> ? Address : never;
}[PageAddress];

/** A payment that can be kept as a favourite, and opened filled from it or from a finished document. */
interface FavouriteKind {
  /** Off: the bank does not offer this payment. */
  readonly switch: ServerSettingKey<'SERVICES/FL'>;
  readonly route: FormAddress;
  /** The route for repeating a finished document, where it differs from `route`. */
  readonly repeatRoute?: FormAddress;
  /** Names in `src/icons/icons.json`: for the strip on home, and for lists. */
  readonly icons: readonly [strip: string, list: string];
  /** Proposed for a favourite made of a document with these fields; empty when nothing tells it. */
  name(text: Text, sources: NameSources): string;
}

type FavouriteType = Extract<
  DocumentType,
  | 'doc_service'
  | 'doc_pay_transfer_rur'
  | 'doc_pay_transfer_curr'
  | 'doc_pay_selffree'
  | 'doc_pay_credit'
  | 'doc_pay_selfconv'
  | 'best2pay_transfer'
>;

const toOwnProduct: Partial<Record<string, string>> = { account: 'На счёт', deposit: 'На вклад', card: 'На карту' };

const favouriteKinds: Readonly<Record<FavouriteType, FavouriteKind>> = {
  doc_service: {
    switch: 'PAY/SERVICE',
    route: 'service',
    icons: ['template-service', 'balance-wallet'],
    name: (text) => text('contactName') || text('serviceName'),
  },
  doc_pay_transfer_rur: {
    switch: 'PAY/TRANSFER_RUR',
    route: 'rur',
    repeatRoute: 'payment/rur',
    icons: ['template-rur', 'rub-filled'],
    name: payeeName,
  },
  doc_pay_transfer_curr: {
    switch: 'PAY/TRANSFER_CURR',
    route: 'curr',
    repeatRoute: 'payment/curr',
    icons: ['template-curr', 'dollar'],
    name: (text) => text('corrFullname'),
  },
  doc_pay_selffree: {
    switch: 'PAY/SELF_FREE',
    route: 'selffree',
    icons: ['template-selffree', 'card2card'],
    name: (text, { productType }) => toOwnProduct[productType(text('corrAccId'))] ?? '',
  },
  doc_pay_credit: {
    switch: 'PAY/CREDIT',
    route: 'credit',
    icons: ['template-credit', 'percent-bag'],
    name: (text, { productName }) => {
      const credit = text('creditName') || productName(text('corrAccId'));
      // Home has room for the beginning only.
      return credit ? `${credit}: погашение кредита` : 'Погашение кредита';
    },
  },
  doc_pay_selfconv: {
    switch: 'PAY/SELF_CONVERSION',
    route: 'currency-exchange',
    icons: ['template-selfconv', 'favourite-selfconv'],
    name: () => 'Обмен валюты',
  },
  best2pay_transfer: {
    switch: 'PAY/SELF_FREE',
    route: 'p2p',
    icons: ['template-selffree', 'card2card'],
    name: (text) => text('templateName'),
  },
};

export const favouriteKind = (docType: string | undefined): FavouriteKind | undefined =>
  favouriteKinds[docType as FavouriteType];

export function proposedTemplateName({ docType, docModel, templateName }: RepeatRecord, sources: NameSources): string {
  const fields: Readonly<Record<string, unknown>> = { ...docModel, templateName };
  return favouriteKind(docType)?.name((field) => String(fields[field] ?? ''), sources) ?? '';
}

function payeeName(text: Text, { isOwnInn }: NameSources): string {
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
