import { Injectable, inject, signal } from '@angular/core';
import { filter } from 'rxjs';
import { ApiService } from '@app/core/api/api.service';
import { AuthService } from '@app/core/auth/auth.service';
import { isSilent } from '@app/core/api/silent-errors';
import { CustomerCache } from '@app/core/customer/customer-cache';
import { currencySymbol } from '@app/core/utils/currencies';
import { formatLongDate } from '@app/core/utils/dates';
import { failureText } from '@app/core/utils/errors';
import { getBooleanDocSetting, getDocSetting, getRecords, isPresent } from '@app/core/utils/values';
import { dateTimeNaming } from '@app/core/utils/words';
import { DocumentService } from '@app/documents/document.service';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import type { ProductInfoState, ProductRequisites } from '@app/accounts/product-info.types';
import type { ProductAction, ProductCard, ProductMessage, ProductType } from '@app/accounts/products.types';
import { monthlyPayment } from '@app/accounts/shared/cash-loan-details';
import { AlertsService } from '@app/core/alerts/alerts.service';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';
import { formatAmount, formatMoney, nextPaymentText } from '@app/shared/pipes/formats';
import type { RfclDocument, RfclSettings, RfclSetup } from '@app/accounts/cash-loan.types';

interface SetupAnswer {
  docSettings?: DocSetting | DocSetting[];
}

const path = 'rest/personal/kalvord/request_for_cash_loan';

/** Whether the terms of a loan have changed since it was offered. */
export const hasOutdatedTerms = (failure: unknown): boolean =>
  (failure as { errorCode?: unknown } | null)?.errorCode === '24510';

/** The cash loan that the bank has prepared for the customer, until he signs it. */
@Injectable({ providedIn: 'root' })
export class RequestForCashLoanService {
  readonly #alerts = inject(AlertsService);
  readonly #api = inject(ApiService);
  readonly #documents = inject(DocumentService);

  readonly #waiting = new CustomerCache<Partial<RfclDocument> | null>();

  #notificationIsOpened = false;

  constructor() {
    inject(AuthService)
      .userIsLoggedIn$.pipe(filter((signedIn) => !signedIn))
      .subscribe(() => this.updateNotificationState(false));
  }

  /** The invitation to sign has been opened since the sign-in. */
  get notificationIsOpened(): boolean {
    return this.#notificationIsOpened;
  }

  updateNotificationState(opened: boolean): void {
    this.#notificationIsOpened = opened;
  }

  /** Without an `id` nothing waits for a signature. The bank is asked each time. */
  getRfclDocument(): Promise<Partial<RfclDocument> | null> {
    return this.#waiting.get('', () => this.#api.get(path), true);
  }

  /** As the bank last told it, for a screen that can't wait. */
  get lastRfclDocument(): Partial<RfclDocument> | null | undefined {
    return this.#waiting.peek('');
  }

  async setup(): Promise<RfclSetup> {
    return prepareSettings(await this.#api.get<SetupAnswer | null>(`${path}/info/setup`));
  }

  async getSettings(): Promise<RfclSettings> {
    const document = await this.getRfclDocument();
    return { document: { ...document, pays: getRecords(document?.pays) }, setup: await this.setup() };
  }

  /** The whole document with its next payment; nothing when no loan waits. */
  async getRfclDocumentInfo(): Promise<RfclDocument | undefined> {
    const { id, docModule = '', docType = '' } = (await this.getRfclDocument()) ?? {};
    if (!id) return undefined;
    const document = await this.#documents.getDoc<RfclDocument>(docModule, docType, id);
    const [next] = getRecords(document.pays);
    return next ? { ...document, nextPayDate: next.payDate, nextAmountPay: next.amount } : document;
  }

  /** The loan as a slide among the customer's products. */
  getRfclShortProduct(document: RfclDocument): ProductCard {
    const currencyCode = currencySymbol(document.creditCurrIso);
    const end = formatLongDate(document.contractEndDate);
    return {
      type: 'credit',
      isVirtual: false,
      icon: 'credit',
      status: 'new',
      endDate: end && `до ${end}`,
      message: signal(getCardMessageText(document, currencyCode)),
      id: document.id,
      balance: textOf(document.creditAmount),
      currencyCode,
    };
  }

  getTitle({ alias, info, typeCaption }: Partial<RfclDocument>): string {
    return alias || info || typeCaption || 'Оформление кредита';
  }

  getInfoActions(): ProductAction[] {
    return [{ title: 'Информация', icon: 'info', type: 'about' }];
  }

  /** @spare */
  getProductRequisites(document: RfclDocument): ProductRequisites {
    const requisites: InfoListItem[] = [
      { title: 'Банк получателя', value: document.branchName },
      { title: 'БИК', value: document.bic },
      { title: 'Корреспондентский счет', value: document.correspondentAccount },
      { title: 'Получатель', value: document.fullname },
      { title: 'Счёт получателя платежа', value: document.accNumber },
    ];
    return { title: this.getTitle(document), requisites: present(requisites), id: document.id, showButton: false };
  }

  getProductAbout(document: RfclDocument): ProductInfoState {
    return {
      title: 'Информация',
      data: this.#productInfo(document),
      type: document.productType as ProductType | undefined,
      id: document.id,
      iconBtns: [],
    };
  }

  /**
   * Why the signing failed. Says nothing when the customer cancelled it, or has already read why: pass on whatever the
   * confirmation ended with, unless it was a success.
   */
  async showOutdatedTermsError(error: unknown, onClose?: () => unknown): Promise<void> {
    if (isSilent(error) || (error as { result?: unknown } | null)?.result === 'error') return;
    await this.#alerts.showAlert({
      header: 'Ошибка',
      message: getOutdatedTermsErrorText(error),
      backdropDismiss: false,
      buttons: [{ text: 'Закрыть', handler: () => void onClose?.() }],
    });
  }

  #productInfo(document: RfclDocument): InfoListItem[] {
    const { paysCount, creditPercent, creditAmount, pays, accNumber } = document;
    const amount = { currencyCode: currencySymbol(document.creditCurrIso), amount: true };
    return present([
      {
        title: 'Срок погашения кредита',
        value: Number(paysCount) ? `${paysCount} ${dateTimeNaming(paysCount, 'mounth')}` : '',
      },
      {
        title: 'Процентная ставка по кредиту',
        value: isPresent(creditPercent) ? `${formatAmount(creditPercent)}%` : '',
      },
      { title: 'Сумма кредита', value: creditAmount, ...amount },
      { title: 'Сумма платежа', value: monthlyPayment(pays), ...amount },
      { title: 'Номер счета', value: accNumber },
    ]);
  }
}

function prepareSettings(answer: SetupAnswer | null): RfclSetup {
  const settings = answer?.docSettings;
  return {
    VIEW_URL_TO_GENERAL_CONDITIONS: getBooleanDocSetting(settings, 'VIEW_URL_TO_GENERAL_CONDITIONS'),
    URL_TO_GENERAL_CONDITIONS: getDocSetting(settings, 'URL_TO_GENERAL_CONDITIONS'),
    TEXT_COOLING_PERIOD: getDocSetting(settings, 'TEXT_COOLING_PERIOD'),
    agreeSettings: {
      enabled: getBooleanDocSetting(settings, 'AGREE_RULES/ENABLED'),
      text: getDocSetting(settings, 'AGREE_RULES/TEXT'),
      url: getDocSetting(settings, 'AGREE_RULES/URL'),
    },
  };
}

function getCardMessageText({ pays }: RfclDocument, currency: string): ProductMessage | undefined {
  const [next] = getRecords(pays);
  if (!next) return undefined;
  return { type: 'error', text: nextPaymentText(next.payDate, formatMoney(next.amount, currency)) };
}

const getOutdatedTermsErrorText = (error: unknown): string =>
  hasOutdatedTerms(error) ? 'Устаревшие условия договора' : failureText(error);

const present = (rows: readonly InfoListItem[]): InfoListItem[] => rows.filter(({ value }) => isPresent(value));

const textOf = (value: string | number | undefined): string | undefined =>
  value === undefined ? undefined : String(value);
