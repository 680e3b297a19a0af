import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { publicRecords } from '@app/core/api/public-records';
import { FreshCache } from '@app/core/customer/customer-cache';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { readDecimal } from '@app/core/utils/money';
import { checkDocSetting, getRecords, isSet, isTruthy, readMembers } from '@app/core/utils/values';
import type { OrderedDocument } from '@app/documents/shared/document-flow.types';
import { ProductsService } from '@app/accounts/products.service';
import { smallestAmount } from './deposits/amounts';
import type { DepositOffer, DepositProduct, DepositSettings, PreparedDeposits } from './deposits/deposit.types';
import { termField } from './deposits/filters';
import {
  type DepositFormSettings,
  type NewDepositRequest,
  type OpeningSettings,
  prepareNewDepositFormSettings,
} from './deposits/form-settings';
import { bestRate, calcDeposit } from './deposits/income';

const path = 'rest/personal/request/process/open_contr';

const readDeposit = (deposit: DepositProduct): DepositProduct =>
  readMembers(deposit, {
    id: Number,
    minAmount: readDecimal,
    maxAmount: readDecimal,
    minRefillAmount: readDecimal,
    // An empty text is no 0, which would mean a deposit on demand.
    validDay: readDecimal,
    validDayFrom: readDecimal,
    validDayTo: readDecimal,
    percentValue: String,
    useProgressiveRate: isTruthy,
    progressiveRates: (bands) => getRecords(bands).map((band) => readMembers(band, { dayFrom: Number, dayTo: Number })),
    percentOnDeposit: isTruthy,
    percentOnAccount: isTruthy,
    percentOnCard: isTruthy,
    move: isTruthy,
    remove: isTruthy,
    paymentPercentSchedule: (schedule) => readMembers(schedule, { id: Number, empty: isTruthy }),
    favourites: isSet,
  });

/** Opening deposits. */
@Injectable({ providedIn: 'root' })
export class NewDepositService {
  readonly #api = inject(ApiService);
  readonly #products = inject(ProductsService);

  readonly #catalogue = new FreshCache<DepositProduct[]>();
  readonly #settings = new FreshCache<DepositSettings>();

  /** In the bank's order until `getDeposits` sorts it, and the banners with it. */
  getCatalogue(): Promise<DepositProduct[]> {
    return this.#catalogue.get('', async () =>
      (await publicRecords<DepositProduct>(this.#api, 'prog_contr_fl')).map(readDeposit),
    );
  }

  /** What can be opened, the highest rate first. */
  async getDeposits(): Promise<PreparedDeposits> {
    const [catalogue, settings] = await Promise.all([this.getCatalogue(), this.getNewDepositDocSettings()]);
    for (const deposit of catalogue) {
      const { validDay, validDayFrom, validDayTo } = deposit;
      deposit.isDemand = validDay === 0 || (validDayFrom === 0 && validDayTo === 0);
      if (deposit.useProgressiveRate) deposit.percentValue = String(bestRate(deposit));
    }
    catalogue.sort((one, other) => Number(other.percentValue) - Number(one.percentValue));
    const hasTerm = ({ validDay, validDayFrom, validDayTo }: DepositProduct): boolean =>
      settings.selectAnyPeriod ? !!validDayFrom && !!validDayTo : !!validDay;
    return { deposits: catalogue.filter((deposit) => deposit.isDemand || hasTerm(deposit)), settings };
  }

  /** With what it brings for its smallest amount and its shortest term; nothing when it can't be opened. */
  async getDepositById(id: number): Promise<DepositOffer | undefined> {
    const { deposits, settings } = await this.getDeposits();
    const deposit = deposits.find((one) => one.id === id);
    if (!deposit) return undefined;
    const day = Number(deposit[termField(settings)] || deposit.validDay || deposit.validDayFrom) || 0;
    const amount = smallestAmount(deposit);
    return { ...deposit, ...calcDeposit(deposit, { amount, day }), amount, day };
  }

  getNewDepositDocSettings(): Promise<DepositSettings> {
    return this.#settings.get('', async () => {
      const answer = await this.#api.post<{ selectDepositDocSettings?: DocSetting[] | DocSetting } | null>(path, {});
      return { selectAnyPeriod: checkDocSetting(answer?.selectDepositDocSettings, 'SELECT_ANY_PERIOD') };
    });
  }

  /** Asked anew for each opening. */
  async getNewDepositFormSettings(deposit: DepositOffer): Promise<DepositFormSettings> {
    const [answer, prepared] = await Promise.all([
      this.#api.post<OpeningSettings | null>(`${path}?mode=products`, { progContrId: deposit.id }),
      this.getDeposits(),
    ]);
    return prepareNewDepositFormSettings(deposit, answer ?? {}, prepared, (groups) =>
      this.#products.generateShortProductCards(this.#products.prepareProducts(groups)),
    );
  }

  async createNewDeposit(request: NewDepositRequest): Promise<OrderedDocument> {
    const document = await this.#api.post<OrderedDocument | null>(path, request);
    // Without an id and a type the document can't be signed.
    if (!document?.id || !document.docType) throw document;
    return document;
  }
}
