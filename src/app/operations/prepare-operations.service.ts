import { inject, Injectable } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { formatLongDate, readStamp, twoDigits } from '@app/core/utils/dates';
import { readSum, sameCurrency, sumMoney } from '@app/core/utils/money';
import { query } from '@app/core/utils/query';
import { folded } from '@app/core/utils/text';
import { getRecords, groupBy, isLogical, isTruthy } from '@app/core/utils/values';
import { ProductsService } from '@app/accounts/products.service';
import type { Product, ShortProductCard } from '@app/accounts/products.types';
import { isLatest, kindOf, latestDocuments, sbpDocTypes, sbpIncomingDocTypes } from './operation-kinds';
import { colors, spendingCategories } from './operation-tables';
import type {
  CategoryAnswer,
  DocumentAnswer,
  LastDocumentsAnswer,
  Some,
  StatisticsAnswer,
  TransactionAnswer,
} from './operations-answer.types';
import type {
  Operation,
  OperationAmount,
  OperationCategory,
  OperationDate,
  OperationImage,
  PfmSettings,
} from './operations.types';
import { isoDate, nearDay } from './shared/periods';

type ColorLevel = 'categoryColor' | 'subCategoryColor' | 'transactionColor';
type FindCard = (productId: string | undefined) => ShortProductCard | undefined;

const text = (value: unknown): string => String(value ?? '');

const records = <T>(list: Some<T> | undefined): T[] => getRecords<T | null>(list) as T[];

const searchText = (...texts: readonly unknown[]): string => folded(texts.filter(Boolean).join(' '));

const isCommission = ({ transactionInfo }: Operation): boolean => transactionInfo.tranType.includes('commission');

/** A payment that the statistics know by now isn't shown once more for its document. */
function withoutTwins(operations: Operation[]): Operation[] {
  if (!operations.some(isLatest)) return operations;
  const document = ({ id, transactionInfo }: Operation): string =>
    [transactionInfo.tranCode || id, transactionInfo.tranType].join(' ');
  const known = new Set(operations.filter((operation) => !isLatest(operation)).map(document));
  return operations.filter((operation) => !isLatest(operation) || !known.has(document(operation)));
}

/** The name of a shop that may take money from an account. */
const subscription = (record: { subscriptionName?: string; sbpSubscriptionName?: string }): string =>
  record.subscriptionName || record.sbpSubscriptionName || 'Заявление на привязку счета к ТСП';

/** Turns what the bank tells of a period into the records of the history. */
@Injectable({ providedIn: 'root' })
export class PrepareOperationsService {
  readonly #api = inject(ApiService);
  readonly #products = inject(ProductsService);

  /** @spare */
  readonly SBP_DOC_TYPES = sbpDocTypes;
  /** @spare */
  readonly SPB_INCOMING_DOC_TYPES = sbpIncomingDocTypes;

  /** Never reset: each search goes on with the colour where the last one stopped. */
  readonly #nextColors: Record<ColorLevel, number> = { categoryColor: 0, subCategoryColor: 0, transactionColor: 0 };

  async prepareOperations({
    settings,
    operations,
  }: {
    settings: Pick<PfmSettings, 'enabled'>;
    operations: StatisticsAnswer | LastDocumentsAnswer | null;
  }): Promise<Operation[]> {
    const products = await this.#products.getProducts();
    return settings.enabled
      ? this.createPFMOperations(operations as StatisticsAnswer | null, products)
      : this.createLastDocuments(operations as LastDocumentsAnswer | null, products);
  }

  createPFMOperations(answer: StatisticsAnswer | null, products: readonly Product[]): Operation[] {
    const card = this.#cards(products);
    const operations = records(answer?.statistic).flatMap(({ category, items, ...totals }) => {
      const above = operationCategory(category ?? {}, totals, this.#categoryImage(category ?? {}));
      return records(items).flatMap(({ subCategory, transactions, ...totals }) => {
        const below = operationCategory(
          subCategory ?? {},
          totals,
          this.#subcategoryImage(subCategory ?? {}, above.image),
        );
        return records(transactions).map((transaction) => this.#transaction(transaction, above, below, card));
      });
    });
    return withoutTwins(operations);
  }

  createLastDocuments(answer: LastDocumentsAnswer | null, products: readonly Product[]): Operation[] {
    const card = this.#cards(products);
    return records(answer?.lastDocument).map((document) => lastDocument(document, card));
  }

  /** Adds each commission to the record of its payment, unless it is in another currency or goes the other way. */
  checkForCommissions(operations: readonly Operation[]): readonly Operation[] {
    if (!operations.some(isCommission)) return operations;
    const amounts = new Map<Operation, OperationAmount>();
    const payments = groupBy(
      operations.filter((operation) => !isCommission(operation)),
      ({ transactionInfo }) => transactionInfo.trGroupString,
    );
    const rest = operations.filter((commission) => {
      const { amount: charged, debit, transactionInfo } = commission;
      if (!isCommission(commission) || !transactionInfo.trGroupString || !charged) return true;
      const payment = payments
        .get(transactionInfo.trGroupString)
        ?.find((one) => one.debit === debit && sameCurrency(one.amount?.currency, charged.currency));
      const paid = payment && (amounts.get(payment) ?? payment.amount);
      if (!paid) return true;
      amounts.set(payment, {
        ...paid,
        commission: Number(sumMoney(paid.commission, charged.amount)),
        amount: Number(sumMoney(paid.amount, charged.amount)),
        rur: Number(sumMoney(paid.rur, charged.rur)),
      });
      return false;
    });
    return rest.map((operation) =>
      amounts.has(operation) ? { ...operation, amount: amounts.get(operation) } : operation,
    );
  }

  takeNextColor(level: ColorLevel): string {
    return colors[this.#nextColors[level]++ % colors.length] ?? colors[0];
  }

  #cards(products: readonly Product[]): FindCard {
    const cards = new Map(this.#products.generateShortProductCards(products).map((card) => [card.id, card]));
    return (id) => (id ? cards.get(id) : undefined);
  }

  #transaction(
    transaction: TransactionAnswer,
    category: OperationCategory,
    subcategory: OperationCategory,
    card: FindCard,
  ): Operation {
    const { tranCode, amountCurr, amountRur, isTranDebit } = transaction;
    const [tranType, datasourceExtRef] = [text(transaction.tranType), text(transaction.datasourceExtRef)];
    const { corrId, corrName, corrDictName, description, address, geoLatitude, geoLongitude } = transaction;
    const kind = kindOf(tranType);
    const incoming = !!kind.incoming;
    // Of what has just been ordered the bank may tell no direction yet, or the wrong one.
    const isFresh = datasourceExtRef === latestDocuments && (incoming || !!amountCurr);
    const debit = isFresh ? !incoming && !kind.returned : isTruthy(isTranDebit);
    const partner = corrDictName || corrName || description || '';
    const name = kind.ofSubscription ? subscription(transaction) : partner;
    const picture = this.#picture(transaction.corrImageRef) ?? subcategory.image.image ?? category.image.image;
    const image = (): OperationImage =>
      operationImage(category.image.icon, transaction.corrColor || this.takeNextColor('transactionColor'), picture);
    // Without spread operators: they take half of the time when there are thousands.
    return {
      id: transaction.id,
      name,
      product: card(transaction.productId),
      amount: { amount: readSum(amountCurr), currency: text(transaction.tranCurr), rur: readSum(amountRur) },
      date: operationDate(transaction.tranDate ? readStamp(transaction.tranDate) : new Date()),
      searchString: searchText(
        name,
        category.name,
        subcategory.name,
        corrDictName,
        corrName,
        description,
        transaction.tags,
        address,
        amountCurr,
        amountRur,
        transaction.city,
      ),
      transactionInfo: {
        tranCode: text(tranCode),
        tranType,
        datasourceExtRef,
        trGroupString: tranCode ? `${tranCode} ${datasourceExtRef}` : undefined,
      },
      isSBP: !!kind.sbp,
      hideTitle: !!kind.hidesProduct,
      debit,
      credit: (isFresh || isLogical(isTranDebit)) && !debit,
      status: text(transaction.tranStatus),
      category,
      subcategory,
      subcategoryName: kind.subcategory ?? subcategory.name,
      group: {
        id: [category.id, subcategory.id, corrId || corrName, debit ? 'debit' : 'credit'].join('-'),
        name: partner,
        image: image(),
      },
      image: image(),
      address,
      coordinates: geoLatitude && geoLongitude ? [Number(geoLatitude), Number(geoLongitude)] : undefined,
      statIgnore: isTruthy(transaction.statIgnore),
      showMinus: !incoming && !!amountCurr && debit,
      showPlus: incoming,
    };
  }

  #categoryImage({ caption, color, imageRef }: CategoryAnswer): OperationImage {
    const icon = spendingCategories[text(caption)] ?? 'more';
    return operationImage(icon, color || this.takeNextColor('categoryColor'), this.#picture(imageRef));
  }

  #subcategoryImage({ color, imageRef }: CategoryAnswer, { icon, image }: OperationImage): OperationImage {
    return operationImage(icon, color || this.takeNextColor('subCategoryColor'), this.#picture(imageRef) ?? image);
  }

  #picture(requestPath?: string): string | undefined {
    return requestPath ? `${this.#api.API_URL}/rest/public/pfm/image?${query({ requestPath })}` : undefined;
  }
}

const operationImage = (icon: string, color: string, image?: string): OperationImage => ({
  type: image ? 'image' : 'icon',
  icon,
  color,
  image,
});

const operationCategory = (
  { id, caption }: CategoryAnswer,
  { amountDebit, amountCredit }: { amountDebit?: unknown; amountCredit?: unknown },
  image: OperationImage,
): OperationCategory => ({
  id: text(id),
  name: text(caption),
  image,
  amountDebit: readSum(amountDebit),
  amountCredit: readSum(amountCredit),
});

/** Where the bank's date can't be read: such an operation stands last. */
const unknownDate: OperationDate = {
  displayDate: '',
  displayTime: '',
  groupDate: '',
  sortDate: 0,
  isToday: false,
  isYesterday: false,
};

/** Few of thousands come into view: what a row says of its date is worked out when it is drawn. */
class KnownDate implements OperationDate {
  readonly dateMoment: Date;
  readonly groupDate: string;
  readonly sortDate: number;
  /** What counts as today is the time of the last change, not the document's day. */
  readonly #changed: Date;

  constructor(moment: Date, changed: Date) {
    this.dateMoment = moment;
    this.groupDate = isoDate(moment);
    this.sortDate = Math.floor(moment.getTime() / 1000);
    this.#changed = changed;
  }

  get displayDate(): string {
    return formatLongDate(this.groupDate, false);
  }

  get displayTime(): string {
    return [this.dateMoment.getHours(), this.dateMoment.getMinutes()].map(twoDigits).join(':');
  }

  get isToday(): boolean {
    return nearDay(isoDate(this.#changed)).isToday;
  }

  get isYesterday(): boolean {
    return nearDay(isoDate(this.#changed)).isYesterday;
  }
}

const operationDate = (moment: Date | undefined, changed = moment): OperationDate =>
  moment && changed ? new KnownDate(moment, changed) : unknownDate;

/** The day is the document's, the time that of its last change. */
function documentDate({ docDate, systemStatus, executeStamp, declineDate, changeStamp }: DocumentAnswer) {
  const own = { end: executeStamp, decline: declineDate, cancel: declineDate }[systemStatus ?? ''];
  const time = readStamp(own) ?? readStamp(changeStamp) ?? (own || changeStamp ? undefined : new Date());
  const moment = readStamp(docDate) ?? time;
  if (time) moment?.setHours(time.getHours(), time.getMinutes(), time.getSeconds(), 0);
  return operationDate(moment, time);
}

function documentName(document: DocumentAnswer): string {
  const { docType, name, additionalInfo, corrBrandname } = document;
  const { ofSubscription, title, ofShop } = kindOf(docType);
  if (ofSubscription) return subscription(document);
  return title ?? ((ofShop && corrBrandname) || additionalInfo || text(name));
}

function statusText(document: DocumentAnswer): string | undefined {
  const { docType, name, status, systemStatus } = document;
  const { ofSubscription, line } = kindOf(docType);
  if (systemStatus === 'no_response_sbp') return status;
  if (ofSubscription) return subscription(document);
  return typeof line === 'object' ? text(name) : (line ?? status);
}

function lastDocument(answer: DocumentAnswer, card: FindCard): Operation {
  const document = { ...answer, docType: text(answer.docType), systemStatus: answer.systemStatus?.toLowerCase() };
  const { docType, name, payAmount, amount, amountAll, dateClient, systemStatus, formattedNumber } = document;
  const { sbp, hidesProduct, withFee } = kindOf(docType);
  const paid = payAmount || amount;
  const title = documentName(document);
  return {
    id: text(document.id),
    name: title,
    product: card(document.accId),
    ...(paid && {
      amount: {
        amount: readSum((withFee && amountAll) || paid),
        currency: text(document.accCurr || document.currency),
      },
    }),
    date: documentDate(document),
    searchString: searchText(title, name, document.description, document.docInfo, document.additionalInfo),
    transactionInfo: { tranCode: text(document.id), tranType: docType, datasourceExtRef: latestDocuments },
    isSBP: !!sbp,
    hideTitle: !!hidesProduct,
    noPfmCategoryName: name ?? undefined,
    statusString: statusText(document),
    systemStatus,
    stateName: document.status,
    ...(systemStatus === 'decline' && { declineInfo: document.declineInfo }),
    phone: document.phone,
    cardNumber: document.cardNumber,
    ...(formattedNumber && { formattedNumber }),
    ...(dateClient && { dateClient: String(dateClient) }),
    docType,
  };
}
