import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { readDecimal, toDecimals } from '@app/core/utils/money';
import { query } from '@app/core/utils/query';
import { getArray, getRecords, removeEmptyObjectProps } from '@app/core/utils/values';
import type { DocumentInitAnswer } from '@app/documents/documents.types';
import { PaymentsService } from '@app/documents/payments.service';
import type { ConversionAnswer } from '@app/documents/payments.types';
import { ProductsService } from '@app/accounts/products.service';
import type { Product } from '@app/accounts/products.types';
import type {
  Beneficiary,
  CommissionType,
  Country,
  CurrControl,
  CurrCorrAccount,
  CurrDirection,
  CurrFormValue,
  CurrTransferRequest,
  DomesticBank,
  SwiftBank,
} from './curr.types';

export interface CurrInitData {
  readonly accIdProducts: readonly Product[];
  /** Nothing when the bank sends none: then no setting limits the form. */
  readonly docSettings?: readonly DocSetting[];
}

/** The way to the payee's bank: the intermediary one, and the account there. */
export const wayToBank = [
  'intermediaryBankSwift',
  'intermediaryBankName',
  'intermediaryBankCountryCode',
  'intermediaryBankPlace',
  'intermediaryBankAddress',
  'corrIbanIntermediary',
] as const satisfies readonly CurrControl[];

/** The controls of a transfer abroad: the payee, his bank and the way to it. */
const abroad = [
  'corrIban',
  'corrCountryCode',
  'corrPlace',
  'corrAddress',
  'corrBankSwift',
  'corrBankName',
  'corrBankCountryCode',
  'corrBankPlace',
  'corrBankAddress',
  ...wayToBank,
] as const satisfies readonly CurrControl[];

/** The customer pays the other banks' charges, or his share of them. */
export const paysCharges = ({ commissionType }: CurrFormValue): boolean =>
  commissionType === 'OUR' || commissionType === 'SHA';

/** Transfers in other currencies. */
@Injectable({ providedIn: 'root' })
export class CurrService {
  readonly #api = inject(ApiService);
  readonly #payments = inject(PaymentsService);
  readonly #products = inject(ProductsService);

  /** An empty body asks what the form needs; "commission" checks the transfer; without a mode the bank acts. */
  loadData<T>(body: object, params: { mode?: 'commission' } = {}): Promise<T> {
    const path = 'rest/personal/kelvard/document/create/pay_transfer_curr';
    const search = query(params);
    return this.#api.post<T>(search ? `${path}?${search}` : path, body);
  }

  async getInitData(): Promise<CurrInitData> {
    const answer = await this.loadData<DocumentInitAnswer | null>({});
    return {
      accIdProducts: this.#products.prepareProducts(answer?.accIdProducts),
      docSettings: answer?.docSettings && getArray<DocSetting>(answer.docSettings),
    };
  }

  getCommission(body: CurrTransferRequest): Promise<unknown> {
    return this.loadData(body, { mode: 'commission' });
  }

  getContextHelps(direction: CurrDirection): Promise<Record<string, string>> {
    return this.#payments.getContextHelps('doc_pay_transfer_curr', { corrDirection: direction });
  }

  getCurrRkoCorrAccounts(): Promise<CurrCorrAccount[]> {
    return this.#dictionary({ service: 'cur_rko_corr_accounts' });
  }

  /** The currencies in which the bank sends money. */
  async getCurrCodes(): Promise<string[]> {
    return (await this.getCurrRkoCorrAccounts()).map(({ curr_code }) => curr_code);
  }

  getCommissionTypes(): Promise<CommissionType[]> {
    return this.#dictionary({ service: 'cur_rko_commissiontype' });
  }

  async getBenificiaries(): Promise<Beneficiary[]> {
    const list = query({ doc_module: 'tarnisfl', doc_type: 'beneficiary' });
    const answer = await this.#api.get<{ beneficiaryDicElement?: Beneficiary | Beneficiary[] } | null>(
      `rest/personal/document/visual/list?${list}`,
    );
    return getRecords<Beneficiary>(answer?.beneficiaryDicElement);
  }

  getCountries(): Promise<Country[]> {
    return this.#dictionary({ service: 'country' });
  }

  /** The numeric code of the country with these two letters; "" for an unknown one. */
  getCountryCodeBySwift(countries: readonly Country[], letters: string | undefined): string {
    return countries.find(({ mnemo2 }) => mnemo2 && mnemo2 === letters)?.code ?? '';
  }

  getSwifts(text: string): Promise<SwiftBank[]> {
    return this.#dictionary({ service: 'banks_int', swift: text });
  }

  /** @spare */
  getBanks(): Promise<DomesticBank[]> {
    return this.#dictionary({ service: 'banks' });
  }

  calcPayAmount(amount: string | number, rate: string | number): string {
    return toDecimals(readDecimal(amount) * readDecimal(rate), 2);
  }

  getConversion(creditCurrency: string, debitCurrency: string, amount: string | number): Promise<ConversionAnswer> {
    return this.#payments.getConversion(creditCurrency, debitCurrency, amount, debitCurrency);
  }

  makeData(value: CurrFormValue, direction: CurrDirection): CurrTransferRequest {
    const flag = (name: CurrControl): 1 | 0 => (value[name] === true ? 1 : 0);
    const body = {
      ...(paysCharges(value) && { chargesAccId: value.chargesAccId }),
      corrDirection: direction,
      accId: value.accId,
      corrFullname: value.corrFullname,
      description: value.description,
      agreeRules: true,
      // The bank's own spelling.
      comissionType: value.commissionType,
      ...(direction === 1 ? toAnotherBank(value) : withinTheBank(value, direction)),
      beneficiaryResidentRus: flag('beneficiaryResidentRus'),
      beneficiaryLegalEntity: flag('beneficiaryLegalEntity'),
      otherInformationForBank: value.otherInformationForBank,
      notBusinessActivities: flag('notBusinessActivities'),
      mt103FullPay: flag('mt103FullPay'),
    };
    removeEmptyObjectProps(body);
    return body;
  }

  async #dictionary<T>(params: Record<string, string>): Promise<T[]> {
    return getRecords(await this.#api.get<T | T[] | null>(`public/json?${query(params)}`));
  }
}

function toAnotherBank(value: CurrFormValue): object {
  const { isMultiCurr, amount, currCode, isBankCurrRate, currRate, payAmount, chargesConvAccId } = value;
  return {
    isMultiCurr,
    ...(isMultiCurr ? { amount, currCode, isBankCurrRate, ...(!isBankCurrRate && { currRate }) } : { payAmount }),
    ...(isMultiCurr && paysCharges(value) && { chargesConvAccId }),
    ...Object.fromEntries(abroad.map((name) => [name, value[name]])),
  };
}

function withinTheBank(value: CurrFormValue, direction: 2 | 3): object {
  const { payAmount, corrBankBik, corrAccNumber, corrCardNumber } = value;
  return { payAmount, corrBankBik, ...(direction === 2 ? { corrAccNumber } : { corrCardNumber }) };
}
