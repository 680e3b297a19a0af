/*
 * Turns calls from the fast-payment screens into REST requests, mainly under one prefix, and evens
 * out answers whose lists, switches or bodies may vary in shape. Data from links waits in
 * BehaviorSubjects, so a screen that subscribes late still gets it; claimLinks has to follow a
 * sign-in, or the end of that session leaves the links in place. Form settings are read largely
 * through #ask, which replaces a missing body with an empty object. Orders for shop bindings go
 * through #change, which throws when a refusal hides in an ordinary answer. Elsewhere such a
 * refusal is returned as data, and the caller has to look at it.
 */
import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, Subject } from 'rxjs';
import { ApiService } from '@app/core/api/api.service';
import { publicRecords } from '@app/core/api/public-records';
import { CustomerSession } from '@app/core/customer/customer-session';
import { UserDataService } from '@app/core/customer/user-data.service';
import { SbpPermission } from '@app/core/settings/server-setting-keys';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { isAnswer } from '@app/core/utils/errors';
import { masks } from '@app/core/utils/masks';
import { query } from '@app/core/utils/query';
import {
  getArray,
  getBooleanDocSetting,
  getDocSetting,
  getRecords,
  isPresent,
  isTruthy,
  readMembers,
} from '@app/core/utils/values';
import { DocumentService } from '@app/documents/document.service';
import { DocumentSettingsService } from '@app/documents/document-settings.service';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import type { PaymentInitData } from '@app/documents/documents.types';
import { paymentFormField, type PaymentFormField } from '@app/documents/payment-form.types';
import { openOutside } from '@app/platform/browser';
import { ProductsService } from '@app/accounts/products.service';
import type { GroupedProducts, Product, SbpLinkPayInfo } from '@app/accounts/products.types';
import { AmountPipe } from '@app/shared/pipes/amount.pipe';
import { SbpHelper } from './sbp-helper.service';
import { findSubscription, subscriptionsOf } from './sbp-subscriptions';
import type {
  SbpAgreementSetup,
  SbpBankAnswer,
  SbpBankRequest,
  SbpClientSearch,
  SbpClientSearchResult,
  SbpConnectAgreeRules,
  SbpCountryCode,
  SbpCreatedDocument,
  SbpDocument,
  SbpIdentifyAnswer,
  SbpInitAnswer,
  SbpMember,
  SbpPayJoinAnswer,
  SbpPermissions,
  SbpPullBank,
  SbpPullRequest,
  SbpQrCommission,
  SbpSubscription,
  SbpSubUpdate,
  SbpTransferByPhoneData,
  TransferPullRedirect,
} from './sbp.types';

/**
 * Has no leading or trailing slash: the methods add the slash and the rest of the path themselves.
 */
const sbp = 'rest/personal/sbp';
/**
 * Goes to the document service as the module of an incoming request for money, so it has to match
 * the server's spelling exactly.
 */
const docModule = 'tarnisfl';

/**
 * The Faster Payments System: everything its screens ask of the bank, and the links that wait until a screen takes them.
 * Links wait for a sign-in and through the lock. A customer's sign-out drops his, so that they don't lead the next one.
 */
@Injectable({ providedIn: 'root' })
export class SbpService {
  readonly #amounts = inject(AmountPipe);
  readonly #api = inject(ApiService);
  readonly #documents = inject(DocumentService);
  readonly #documentSettings = inject(DocumentSettingsService);
  readonly #helper = inject(SbpHelper);
  readonly #products = inject(ProductsService);
  readonly #settings = inject(ServerSettingsService);
  readonly #userData = inject(UserDataService);

  /** The document in which another bank asks for money. */
  readonly transferPullDocId$ = new BehaviorSubject<string>('');
  /** The bank that asks for permission to take money without a confirmation. */
  readonly transferPullBankMemberId$ = new BehaviorSubject<string>('');
  /**
   * Cleared at sign-out together with the other waiting links. A new slot of this kind has to be
   * added to the list in the constructor too, or it would outlive its customer.
   */
  readonly sbpayTokenIntentId$ = new BehaviorSubject<string>('');
  /** Whole links: a code to be paid, and a shop that wants to be bound to an account. */
  readonly sbpQrUrl$ = new BehaviorSubject<string>('');
  readonly sbpSubUrl$ = new BehaviorSubject<string>('');
  /**
   * Reset apart from the other slots at sign-out, because it holds a boolean and they hold
   * strings.
   */
  readonly sbpAgreement$ = new BehaviorSubject<boolean>(false);

  /** The customer has joined fast payments, or left them. */
  readonly agreementSet$ = new Subject<boolean>();

  /** Somebody has signed in since the last sign-out: the links that wait are his. */
  #claimed = false;

  /**
   * The subscription is not kept or closed: the service is provided in root and lives as long as
   * the application does.
   */
  constructor() {
    inject(CustomerSession).ended$.subscribe(() => {
      // A session may end before anybody has claimed the links. They are kept then, so that a link
      // opened before the sign-in still reaches the customer who signs in next.
      if (!this.#claimed) return;
      this.#claimed = false;
      const { transferPullDocId$, transferPullBankMemberId$, sbpayTokenIntentId$, sbpQrUrl$, sbpSubUrl$ } = this;
      for (const slot of [transferPullDocId$, transferPullBankMemberId$, sbpayTokenIntentId$, sbpQrUrl$, sbpSubUrl$]) {
        // Subscribers are told of the clearing at once, so they have to accept the cleared value
        // as well as a link.
        slot.next('');
      }
      this.sbpAgreement$.next(false);
    });
  }

  /** After a sign-in: from now on links go with this customer. */
  claimLinks(): void {
    // Calling it again changes nothing. The mark stays until the session ends, and links that
    // arrive after it are covered as well.
    this.#claimed = true;
  }

  getDoc(module: string, docType: string, ids: string | readonly string[]): Promise<SbpDocument> {
    return this.#documents.getDoc<SbpDocument>(module, docType, ids);
  }

  /**
   * Follows a document to its end, or until the time is up: then it comes with the status it has.
   * @spare
   */
  getDocWithStatus(
    module: string,
    docType: string,
    id: string,
    maxSec?: number,
    statuses?: readonly string[],
  ): Promise<SbpDocument> {
    return this.#documents.getDocWithStatus<SbpDocument>(module, docType, id, maxSec, statuses);
  }

  /** Takes the request for money that a link brought. It is taken once, whatever the bank says of it. */
  async geTransferPullRedirectData(): Promise<TransferPullRedirect> {
    // Remembered before the request, because the slot may hold another document's id by the time
    // the answer comes. The last step compares the two and clears the slot only if they are still
    // equal.
    const id = this.transferPullDocId$.value;
    // Starts as true so that a successful read uses the link up; only the catch branch can turn it
    // to false.
    let isAnswered = true;
    try {
      const doc = await this.getDoc(docModule, 'doc_sbp_transfer_pull', id);
      // The case of the status doesn't matter: "WAIT_CONFIRM" becomes "wait_confirm" and may still
      // be answered. A document without a status matches neither word and is treated as already
      // settled.
      if (['new', 'wait_confirm'].includes(doc.status?.toLowerCase() ?? '')) return { doc, isRedirect: true };
      // The bank's own reason goes first. An empty reason falls back to the general text too,
      // which is why this is not a check for null alone.
      const noRedirectMessage = doc.declineInfo || 'Вы уже подтвердили или отменили этот запрос средств';
      return { doc, isRedirect: false, noRedirectMessage };
    } catch (error) {
      // When the failure is not an answer from the bank, the link stays in its slot and the same
      // request can be tried again. The error reaches the caller in both cases.
      isAnswered = isAnswer(error);
      throw error;
    } finally {
      // Another link may have come in meanwhile.
      if (isAnswered && this.transferPullDocId$.value === id) this.transferPullDocId$.next('');
    }
  }

  async getMembers(filter: Readonly<Record<string, string>> = {}): Promise<SbpMember[]> {
    return publicRecords(this.#api, 'sbp_members', filter);
  }

  /**
   * Asks only for the countries marked as visible in the directory.
   */
  async getCountryCodes(): Promise<SbpCountryCode[]> {
    return publicRecords(this.#api, 'sbp_phone_country_code', { visible: true });
  }

  // Transfer by phone number

  getProducts(): Promise<SbpInitAnswer> {
    return this.#api.get(`${sbp}/document/create/transferbyphone/info/products`);
  }

  /**
   * An empty answer is passed on as null, so callers have to check for it. The `err` code is read
   * through String because it is compared as text, with "0" or "3011".
   */
  async getClienByPhone(body: SbpClientSearch): Promise<SbpClientSearchResult | null> {
    const found = await this.#api.post<SbpClientSearchResult | null>(`${sbp}/searchClientByPhoneNumber`, body);
    return found && readMembers(found, { err: String });
  }

  /**
   * Takes the same body as createDoc, so the fee is asked for the very transfer that is about to
   * be created.
   */
  getCommission(body: SbpTransferByPhoneData): Promise<{ amount?: string }> {
    return this.#api.post(`${sbp}/document/create/transferbyphone/info/commission`, body);
  }

  createDoc(body: SbpTransferByPhoneData): Promise<SbpCreatedDocument> {
    return this.#api.post(`${sbp}/document/create/transferbyphone`, body);
  }

  /**
   * The limits serve only the tip under the amount; nothing here checks a sum against them. At
   * first only the phone field shows, with the country field beside it when `otherCountries` is
   * set. The amount, payee, bank and message start hidden, and the form has to reveal them. Each
   * call builds new fields with their own `selectOption$`, so two forms don't share choices.
   */
  getFields(min: Limit, max: Limit, otherCountries: boolean): PaymentFormField[] {
    return [
      paymentFormField({
        title: 'Код страны',
        controlName: 'countryName',
        type: 'autocomplete',
        fieldType: 'otherCountryCode',
        options: [],
        isHidden: !otherCountries,
        fullListWhenOpen: true,
        onlyOptions: true,
      }),
      paymentFormField({
        title: 'Номер телефона получателя',
        controlName: 'phoneNumber',
        type: 'autocomplete',
        textMask: { mask: masks.phone, guide: false },
        fieldType: 'phone',
        icon: 'contacts',
        options: [],
        notMaskOptions: true,
        selectOption$: new Subject<string>(),
        // An arrow function, so that the form can call it later and still reach this service's
        // helper.
        russianCodeOf: (digits) => this.#helper.getRussianPhoneCountryCode(digits),
      }),
      paymentFormField({
        title: 'Сумма перевода, ₽',
        controlName: 'amount',
        type: 'amount',
        tip: this.getAmountTip({ min, max }),
        textMask: masks.amount,
        isHidden: true,
      }),
      paymentFormField({
        title: 'Получатель',
        controlName: 'corrPam',
        type: 'input',
        isHidden: true,
        fakeDsbl: true,
      }),
      paymentFormField({
        title: 'Банк получателя',
        controlName: 'corrBank',
        type: 'invert-list-virtual-scroll',
        noValueStringForItem: true,
        isHidden: true,
      }),
      paymentFormField({
        title: 'Сообщение получателю перевода',
        controlName: 'description',
        type: 'input',
        isHidden: true,
      }),
    ];
  }

  /** The limits themselves are not allowed, but all that the account `holds` is. */
  getAmountTip({ min, max, holds }: { min?: Limit; max?: Limit; holds?: Limit }): string {
    // A missing lower limit is shown as 0, while a missing upper one leaves its part of the
    // sentence out.
    const least = isPresent(min) ? this.#amounts.transform(min) : '0';
    const below = isPresent(max) ? ` и меньше ${this.#amounts.transform(max)} руб.` : '';
    // `holds` takes the place of `max` instead of joining it. With min 10, max 1000 and holds 500
    // the tip says more than 10 and not more than 500, and 1000 isn't mentioned. Without `holds`
    // it says more than 10 and less than 1000.
    const most = isPresent(holds) ? ` и не больше ${this.#amounts.transform(holds)} руб.` : below;
    return `Сумма операции должна быть больше ${least} руб.${most}`;
  }

  // The bank that receives transfers to the customer's phone

  /** Sends the system's own SMS code, when `err` of the answer says so. */
  async identify(body: { scenario?: 'delete' } = {}): Promise<SbpIdentifyAnswer | null> {
    // Without a scenario an empty object is posted. The answer may carry `fpMessageId` and
    // `controlValue`, which the later bank request has fields for, next to the code the customer
    // types.
    const sent = await this.#api.post<SbpIdentifyAnswer | null>(`${sbp}/identify`, body);
    return sent && readMembers(sent, { err: String });
  }

  getDefaultBank(): Promise<unknown> {
    return this.#api.get(`${sbp}/getDefaultBank`);
  }

  getSetDefaultBankProducts(): Promise<SbpInitAnswer> {
    return this.#api.get(`${sbp}/document/create/setdefaultbank/info/products`);
  }

  /**
   * A refusal doesn't throw here: a wrong code, for one, resolves with `sbpRespCode` "I05020". The
   * caller has to compare the code before it reports success. The same holds for deleteSbpBank.
   */
  setDefaultBank(body: SbpBankRequest): Promise<SbpBankAnswer> {
    return this.#api.post(`${sbp}/document/create/setdefaultbank`, body);
  }

  /**
   * Only the settings are handed on, since this form is prepared without a list of products.
   */
  async getDeleteBankSettings(): Promise<PaymentInitData> {
    const answer = await this.#ask('document/create/doc_sbp_del_defaultbank/info/setup');
    return this.#documentSettings.preparePaymentInitData({ docSettings: answer.docSettings });
  }

  deleteSbpBank(body: SbpBankRequest): Promise<SbpBankAnswer> {
    return this.#api.post(`${sbp}/document/create/doc_sbp_del_defaultbank`, body);
  }

  // Taking part in fast payments

  async getAgreement(): Promise<{ isActive: boolean }> {
    const answer = await this.#api.get<{ connectAgree?: unknown } | null>(`${sbp}/connect_agree/check`);
    // An empty answer counts as not having joined.
    return { isActive: isTruthy(answer?.connectAgree) };
  }

  /**
   * The switch travels as 1 or 0, and `agreeRules` is sent only when it is true:
   * setAgreement(false) posts just `connectAgree: 0`. Posting doesn't emit `agreementSet$`;
   * whoever needs other screens to know has to do that after the request succeeds.
   */
  setAgreement(connect: boolean, agreeRules?: boolean): Promise<SbpCreatedDocument> {
    const body = { connectAgree: connect ? 1 : 0, ...(agreeRules && { agreeRules }) };
    return this.#api.post(`${sbp}/connect_agree/set`, body);
  }

  getAgreementSetupDocSettings(): Promise<SbpInitAnswer> {
    return this.#ask('connect_agree/info/setup');
  }

  async getAgreementSetup(): Promise<SbpAgreementSetup> {
    const { docSettings } = await this.getAgreementSetupDocSettings();
    // The answer may hold one setting or a list of them, so it is made a list before the look-up
    // by name.
    const text = (name: string): string | undefined => getDocSetting(getArray(docSettings), name);
    return {
      agreeText: text('SBP/AGREE_INFO'),
      disagreeText: text('SBP/NOT_AGREE_INFO'),
      agreeRulesUrl: text('AGREE_RULES/URL'),
      tariffUrl: text('TARIFF/TARIFF_URL'),
      agreeSettings: {
        enabled: getBooleanDocSetting(getArray(docSettings), 'AGREE_RULES/ENABLED'),
        text: text('AGREE_RULES/TEXT'),
        url: text('AGREE_RULES/URL'),
      },
    };
  }

  /**
   * Asks the same address as getAgreementSetup, but lets the helper shape the settings for the
   * switch. Calling both methods sends two requests.
   */
  async getConnectAgreeSettings(): Promise<SbpConnectAgreeRules> {
    const { docSettings } = await this.getAgreementSetupDocSettings();
    return this.#helper.prepareSbpConnectAgreeRulesSettings(getArray<DocSetting>(docSettings));
  }

  /** Government charges are paid through fast payments unless the customer chooses otherwise. */
  async setSbpDefaultPayAgreement(accept: boolean): Promise<unknown> {
    const path = 'rest/personal/gis_gmp/document/create/doc_invoice_sbp/gis_accept';
    // If saving fails, the error leaves the method here and the customer's record is not reloaded.
    const answer = await this.#api.put(`${path}?${query({ accept })}`);
    // The choice is saved, even if reloading the customer's record fails.
    await this.#userData.getClientInfo(true).catch(() => undefined);
    // Returned only after the reload has finished or failed, so a caller that reads the customer's
    // record next doesn't run ahead of it.
    return answer;
  }

  // Money between the customer's own banks

  async getPullSettings(docType: SbpPullType): Promise<DocSetting[]> {
    const { docSettings } = await this.#ask(`${docType}/info/setup`);
    return getArray<DocSetting>(docSettings);
  }

  async getPullProductsWithSettings(
    docType: SbpPullType,
  ): Promise<{ products: GroupedProducts; settings: DocSetting[] }> {
    // An answer without products gives an empty group, so a screen can go through the products
    // without checking first.
    const { accIdProducts = {}, docSettings } = await this.#ask(`${docType}/info/products`);
    return { products: accIdProducts, settings: getArray<DocSetting>(docSettings) };
  }

  setDocPull(body: SbpPullRequest): Promise<SbpCreatedDocument> {
    return this.#api.post(`${sbp}/doc_sbp_request_pull`, body);
  }

  confirmTransferPull(body: { id: string; accId: string; agreeRules?: true }): Promise<unknown> {
    return this.#api.post(`${sbp}/doc_sbp_transfer_pull/confirm`, body);
  }

  cancelTransferPullDoc(id: string): Promise<unknown> {
    // The id becomes a part of the path, so it is encoded: a slash inside it would otherwise
    // change the address.
    return this.#api.put(`${sbp}/doc_sbp_transfer_pull/${encodeURIComponent(id)}/cancel`);
  }

  async getSetPullBanksInfo(): Promise<{ accId: string; banks: SbpPullBank[] }> {
    const path = `${sbp}/doc_sbp_set_pull_banks/info/banks`;
    const answer = await this.#api.get<{ accId?: string; banks?: SbpPullBank | SbpPullBank[] } | null>(path);
    // The bank may send one record or a list, and `enabled` in more than one form. Each bank is
    // copied with a real boolean, so that a screen can compare the customer's choice with it and
    // find what has changed.
    const banks = getRecords<SbpPullBank>(answer?.banks).map((bank) => ({ ...bank, enabled: isTruthy(bank.enabled) }));
    return { accId: answer?.accId ?? '', banks };
  }

  /** Names the banks whose choice has changed. */
  setPullBanks(body: {
    accId: string;
    banks: Pick<SbpPullBank, 'memberId' | 'enabled'>[];
    agreeRules?: true;
  }): Promise<SbpCreatedDocument> {
    return this.#api.post(`${sbp}/doc_sbp_set_pull_banks`, body);
  }

  // SBPay, the payment system's own app

  getSBPayProductsAndSettings(): Promise<PaymentInitData> {
    return this.#initData('joining_acc');
  }

  /**
   * Unlike the bindings of shops, a refusal is not thrown here. The answer comes back with
   * `errorText`, which the caller has to check before it uses anything else in it.
   */
  senSBPPayJoinRequest(body: {
    tokenIntentId: string;
    accId: number;
    agreeRules?: boolean;
  }): Promise<SbpPayJoinAnswer> {
    return this.#api.post(`${sbp}/joining_acc`, body);
  }

  // Payment by QR code

  async getSbpQrSettings(): Promise<PaymentInitData> {
    // One request brings both settings and products here, so the whole answer is prepared at once,
    // without the two requests of #initData.
    return this.#documentSettings.preparePaymentInitData(await this.#ask('transferbyqrcode/products'));
  }

  updateSbpQrDoc(body: object): Promise<SbpCreatedDocument> {
    return this.#api.post(`${sbp}/transferbyqrcode/update`, body);
  }

  /** Never fails: a commission that the bank did not tell, or could not work out, comes marked as `failed`. */
  async getSbpQrCommission(body: { id: string; accId: number; amount: number }): Promise<SbpQrCommission> {
    try {
      const path = `${sbp}/transferbyqrcode/commission`;
      const answer = await this.#api.post<{ success?: unknown; amount?: string } | null>(path, body);
      // An answer without `success` is not a refusal.
      if (!isTruthy(answer?.success ?? true)) return { success: false, amount: '0.00', failed: true, error: answer };
      // The spread stands first so that the evened-out fields replace the raw ones. A missing or
      // empty amount becomes "0.00", while an amount of "15.00" stays as it is.
      return { ...answer, success: isTruthy(answer?.success), amount: answer?.amount || '0.00' };
    } catch (error) {
      // `success` stays true because the bank has not refused; the request itself broke. A refusal
      // gives false with the same `failed` mark. Callers should therefore look at `failed` before
      // they trust the amount, which is a placeholder in both cases.
      return { success: true, amount: '0.00', failed: true, error };
    }
  }

  // Shops bound to an account

  getSbpSubSettings(withProducts = true): Promise<PaymentInitData> {
    // Pass false when the accounts are not needed: the request for products is then not sent, and
    // only the settings are prepared.
    return this.#initData('link_pay', withProducts);
  }

  async getSbpSubList(): Promise<SbpSubscription[]> {
    // Accounts and cards are asked for at the same time, and the list needs both: if either
    // request fails, the whole call fails rather than showing half of the bindings.
    const [accounts, cards] = await Promise.all([
      this.#api.get<{ account?: Product | Product[] } | null>(
        `rest/personal/account?${query({ sync_accounts: true, with_blocked: false })}`,
      ),
      this.#api.get<{ card?: Product | Product[] } | null>(`rest/personal/card?${query({ sync_cards: true })}`),
    ]);
    // One record, a list or an empty answer are all brought to lists here, so the function that
    // gathers the bindings has a single shape to deal with.
    return subscriptionsOf(getRecords<Product>(accounts?.account), getRecords<Product>(cards?.card));
  }

  /**
   * Goes through #change, as updating and deleting do, so a resolved promise means that the answer
   * had a body and no `errorText`.
   */
  createSbpSub(body: object): Promise<SbpCreatedDocument> {
    return this.#change('link_pay', body);
  }

  updateSpbSub(body: SbpSubUpdate): Promise<SbpCreatedDocument> {
    return this.#change('link_pay/update_link', body);
  }

  deleteSbpSub(body: { subscriptionToken: string }): Promise<SbpCreatedDocument> {
    return this.#change('unlink_pay', body);
  }

  /** The customer turns an offered binding down. */
  async cancelSbpSub(body: { sbpQrcId?: string; id?: string }): Promise<void> {
    // Posted directly, and the answer is dropped: only a failed request rejects, and a text inside
    // an ordinary answer goes unseen by the caller.
    await this.#api.post(`${sbp}/link_pay/decline_link`, body);
  }

  /** Whether this shop is bound to this account already. */
  async sbpSubscriptionIsExist(
    accId: string,
    sbpLegalEntity: string | undefined,
    sbpQrcId: string | undefined,
    subscriptionServiceId?: string,
  ): Promise<boolean> {
    // An empty `subscriptionServiceId` is turned into undefined, so that it is treated like an id
    // that was not given.
    const params = query({
      sbpLegalEntity,
      accId,
      sbpQrcId,
      subscriptionServiceId: subscriptionServiceId || undefined,
    });
    const answer = await this.#api.get<{ matchedSbpLegalEntity?: unknown } | null>(
      `${sbp}/link_pay/check_link?${params}`,
    );
    // An empty answer counts as not bound.
    return isTruthy(answer?.matchedSbpLegalEntity);
  }

  /** The binding of this product to this shop; nothing when there is none. */
  async findSubscriptionTokenByAccId(
    accId: string,
    sbpSubscriptionId: string | undefined,
    sbpLegalEntity: string | undefined,
  ): Promise<SbpLinkPayInfo | undefined> {
    const product = this.#products.findProductById(await this.#products.getProducts(true), accId);
    // A missing product is an error, whereas a product without a matching binding gives undefined.
    // The thrown object has the same shape as a refusal from #change, so one handler can show
    // `errorText` for both.
    if (!product) throw { errorText: 'Продукт не найден' };
    return findSubscription(getRecords<SbpLinkPayInfo>(product.sbpLinkPayInfo), { sbpSubscriptionId, sbpLegalEntity });
  }

  async getSbpPermissionsSettings(): Promise<SbpPermissions> {
    const keys = SbpPermission;
    const settings = await this.#settings.getBooleanSettings('SERVICES/FL', Object.values(keys));
    const alone = [keys.Agreement, keys.SetPullBanks, keys.SetPaymentDefault, keys.SetDefaultBank, keys.DelDefaultBank];
    // Any of the five settings above is enough by itself. Payment by QR code and binding of shops
    // count only as a pair: if just one of the two is on and the five are off, the block stays
    // closed.
    const isSbpBlock = alone.some((key) => settings[key]) || (settings[keys.TansferByQrcode] && settings[keys.LinkPay]);
    return { settings, isSbpBlock };
  }

  goUrl(url: string | undefined): void {
    // Does nothing without an address. The result of opening is not awaited, so the caller can't
    // tell from here whether it worked.
    if (url) void openOutside(url);
  }

  async #ask(path: string): Promise<SbpInitAnswer> {
    // The empty object lets callers take the answer apart at once; the fields they look for are
    // then simply undefined.
    return (await this.#api.get<SbpInitAnswer | null>(`${sbp}/${path}`)) ?? {};
  }

  async #initData(path: string, withProducts = true): Promise<PaymentInitData> {
    // Settings and products are loaded side by side, and a failure of either fails the form. When
    // products are not wanted, a plain empty object takes the second place, which Promise.all
    // accepts as it is, and `accIdProducts` stays undefined.
    const [{ docSettings }, { accIdProducts }] = await Promise.all([
      this.#ask(`${path}/info/setup`),
      withProducts ? this.#ask(`${path}/info/products`) : ({} as SbpInitAnswer),
    ]);
    return this.#documentSettings.preparePaymentInitData({ docSettings, accIdProducts });
  }

  /** The bank may refuse with a text in an ordinary answer. */
  async #change(path: string, body: object): Promise<SbpCreatedDocument> {
    const answer = await this.#api.post<(SbpCreatedDocument & { errorText?: string }) | null>(`${sbp}/${path}`, body);
    // No answer at all is a failure too, and then `errorText` is undefined, so a handler needs a
    // text of its own. What is thrown is a plain object and not an Error: it has no `message` and
    // no stack.
    if (!answer || answer.errorText) throw { errorText: answer?.errorText };
    return answer;
  }
}

/**
 * Undefined means that the limit is not known, and the tip is then worded without it.
 */
type Limit = string | number | undefined;
/**
 * These values are put into request paths as they are, so they have to stay equal to the server's
 * names.
 */
type SbpPullType = 'doc_sbp_request_pull' | 'doc_sbp_transfer_pull' | 'doc_sbp_set_pull_banks';
