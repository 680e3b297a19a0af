import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { FreshCache } from '@app/core/customer/customer-cache';
import { UserDataService } from '@app/core/customer/user-data.service';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { getArray, getRecords, isSet, readMembers } from '@app/core/utils/values';
import type { PaymentFormOption } from '@app/documents/payment-form.types';
import type { OrderedDocument } from '@app/documents/shared/document-flow.types';
import type { ProductNote } from './catalogue/banner.types';
import { creditForm, type CreditForm, dictionaryNames } from './credits/credit-form';
import type { CreditType, CreditTypeRecord, NewCreditData } from './credits/credit.types';

interface DictionaryEntry {
  readonly code?: string;
  readonly caption?: string;
  readonly description?: string;
  readonly positionNum?: string | number;
}

/** Applying for credits. */
@Injectable({ providedIn: 'root' })
export class NewCreditService {
  readonly #api = inject(ApiService);
  readonly #userData = inject(UserDataService);
  readonly #types = new FreshCache<CreditTypeRecord[]>();
  readonly #settings = new FreshCache<DocSetting[]>();

  /** What can be applied for, in the bank's order. */
  getCredits(): Promise<CreditTypeRecord[]> {
    return this.#types.get('', async () => {
      const path = 'public/json?service=credit_type';
      const records = getRecords(await this.#api.get<CreditTypeRecord[] | CreditTypeRecord | null>(path));
      return records.map((record) => readMembers(record, { favourites: isSet }));
    });
  }

  async getNewCreditData(): Promise<NewCreditData> {
    const [records, docSettings] = await Promise.all([this.getCredits(), this.#getSettings()]);
    const creditTypes = records.map((type): CreditType => ({
      ...type,
      productInfos: inOrder(getRecords<ProductNote>(type.productInfos), ({ order }) => order),
    }));
    return { creditTypes: inOrder(creditTypes, ({ orderNum }) => orderNum), docSettings };
  }

  /** The questions for one kind of credit. Fails when there is no such kind. */
  async getFormFieldsByCreditTypeId(
    id: unknown,
  ): Promise<CreditForm & { readonly type: CreditType; readonly docSettings: readonly DocSetting[] }> {
    const { creditTypes, docSettings } = await this.getNewCreditData();
    const type = creditTypes.find((one) => one.id === id);
    if (!type) throw { errorText: 'Кредитный продукт не найден' };
    const dictionaries = await Promise.all(
      dictionaryNames(type).map(async (name) => [name, await this.#getOptions(name)] as const),
    );
    const found = dictionaries.flatMap(([name, options]) => (options ? [[name, options] as const] : []));
    return { ...creditForm(type, new Map(found)), type, docSettings };
  }

  createNewCredit(request: object): Promise<OrderedDocument> {
    return this.#api.post('rest/personal/open_credit', request);
  }

  #getSettings(): Promise<DocSetting[]> {
    return this.#settings.get('', async () => {
      const path = 'rest/personal/open_credit/info/setup';
      const answer = await this.#api.get<{ docSettings?: DocSetting[] | DocSetting } | null>(path);
      return getArray(answer?.docSettings);
    });
  }

  /** Nothing when it can't be had: the customer types his answer. */
  async #getOptions(name: string): Promise<PaymentFormOption[] | undefined> {
    const asked = this.#userData.getDictionary<{ data?: DictionaryEntry[] | DictionaryEntry }>(name);
    const { data } = await asked.catch((error: unknown) => {
      console.debug(`ERROR: getDictionary(${name})`, error);
      return { data: undefined };
    });
    return (
      data &&
      inOrder(getRecords<DictionaryEntry>(data), positionOf).map(({ code, caption, description }) => ({
        value: code,
        caption,
        description,
      }))
    );
  }
}

/** An entry without a numeric position comes last. */
function positionOf({ positionNum }: DictionaryEntry): number {
  const position = parseFloat(String(positionNum));
  return Number.isNaN(position) ? Infinity : position;
}

/** By a number that may be missing and then counts as 0. */
const inOrder = <T>(list: readonly T[], number: (item: T) => string | number | undefined): T[] =>
  [...list].sort((one, other) => compare(Number(number(one)) || 0, Number(number(other)) || 0));

/** Equality is checked first, because Infinity - Infinity is NaN. */
const compare = (one: number, other: number): number => (one === other ? 0 : one - other);
