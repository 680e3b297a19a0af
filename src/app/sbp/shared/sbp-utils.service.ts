import { Injectable, inject } from '@angular/core';
import { FormControl, FormGroup, Validators, type ValidatorFn } from '@angular/forms';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { okLatin } from '@app/core/utils/button-texts';
import { readDecimal } from '@app/core/utils/money';
import { unbrokenNumbers } from '@app/core/utils/text';
import { amountNotNull } from '@app/core/utils/validators';
import { isTruthy, removeEmptyObjectProps } from '@app/core/utils/values';
import { settingNumber } from '@app/documents/document-settings.service';
import type { DocSettingsMap, SbpSubSettings } from '@app/documents/documents.types';
import { paymentFormField, type PaymentFormField } from '@app/documents/payment-form.types';
import { openOutside } from '@app/platform/browser';
import { isAndroid } from '@app/platform/native';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { AmountPipe } from '@app/shared/pipes/amount.pipe';
import type { QrDataResponse, SbpMerchant, SbpSubRequest, SbpSubTemplate } from '../sbp.types';

/** What became of a binding: the end of "Привязка счета …". */
export type SbpSubAction = 'удалена' | 'изменена' | 'отключена';

export type SbpSubForm = ReturnType<SbpUtilsService['generateSbpSub']>;

/** The document from which a binding is ordered. */
interface SubSource {
  readonly id?: string;
  readonly accId?: string | null;
  readonly agreeRules?: unknown;
  readonly sbpQrcTypeCode?: string;
}

const bindings = 'other/sbp-sub-list';

/** So many characters the purpose of a fast payment may have. */
export const longestPurpose = 140;

/** What the screens of payments by QR code and of bindings share: forms, requests, alerts and ways out. */
@Injectable({ providedIn: 'root' })
export class SbpUtilsService {
  readonly #alerts = inject(AlertsService);
  readonly #amounts = inject(AmountPipe);
  readonly #navigation = inject(NavigationService);

  /** For the chosen account. Read the limits with `settingNumber`; without both there are neither validators nor tip. */
  generateAmountValidatorsAndTip(
    balance: string | number | undefined,
    min: number | undefined,
    max: number | undefined,
  ): { amountValidators: ValidatorFn[]; tip: string } | undefined {
    if (!min || !max) return undefined;
    const most = withinBalance(max, balance);
    return {
      amountValidators: [Validators.required, amountNotNull, Validators.min(min), Validators.max(most)],
      tip: `Сумма операции должна быть от ${this.#amounts.transform(min)} до ${this.#amounts.transform(most)} рублей.`,
    };
  }

  generateSbpQrFormGroup() {
    return new FormGroup({
      accId: text(Validators.required),
      corrBrandname: text(),
      corrBankName: text(),
      corrFullname: text(),
      subscriptionName: text(),
      amount: text(Validators.required, amountNotNull),
      commission: text(Validators.required),
      description: text(Validators.maxLength(longestPurpose)),
      agreeRules: new FormControl<boolean | null>(null),
      /** The customer wants the account bound as well. */
      enableSub: new FormControl<boolean | null>(null),
      ...merchantControls(),
    });
  }

  generateSbpQrFormFields(): PaymentFormField[] {
    return [
      told('Получатель', 'corrBrandname'),
      ...merchantFields(),
      told('Наименование ЮЛ', 'corrFullname'),
      told('Банк получателя', 'corrBankName'),
      paymentFormField({ title: 'Сумма платежа, ₽', controlName: 'amount', type: 'amount' }),
      told('Комиссия, ₽', 'commission', { type: 'amount' }),
      paymentFormField({
        title: 'Назначение платежа',
        controlName: 'description',
        type: 'textarea',
        maxLength: longestPurpose,
      }),
    ];
  }

  /** `anyAccount`: the account is that of the payment. */
  generateSbpSubFormGroup(settings: DocSettingsMap, anyAccount = false) {
    const max = settingNumber(settings, maxAmount);
    return new FormGroup({
      accId: anyAccount ? text() : text(Validators.required),
      corrBrandname: text(),
      subscriptionPurpose: text(),
      sbpLegalName: text(),
      // What the shop has written itself may be of any length.
      subscriptionName: settings['SBP_SUBSCRIPTION_NAME'] === true ? text() : text(Validators.maxLength(200)),
      ...merchantControls(),
      maxAmount: max ? text(Validators.max(max)) : text(),
      agreeRules: new FormControl<boolean | null>(null),
    });
  }

  /**
   * `short`: the customer has just seen the payment. `SBP_SUBSCRIPTION_NAME` is set by the screen, and tells that the
   * shop names the binding itself.
   */
  generateSbpSubFormFields(
    settings: DocSettingsMap,
    amountTip: string,
    short = false,
    hideMerchant = true,
  ): PaymentFormField[] {
    const isHidden = short && hideMerchant;
    const isNamed = settings['SBP_SUBSCRIPTION_NAME'] === true;
    return [
      told('Получатель', 'corrBrandname', { isHidden }),
      told('Наименование ЮЛ', 'sbpLegalName', { isHidden }),
      told('Назначение привязки счета', 'subscriptionPurpose', { isHidden: short }),
      ...merchantFields(isHidden),
      paymentFormField({
        title: 'Наименование подписки',
        controlName: 'subscriptionName',
        type: 'input',
        maxLength: 200,
        fakeDsbl: isNamed,
        isHidden: !isNamed && settings['SHOW/SUBSCRIPTION_NAME'] !== true,
      }),
      paymentFormField({
        title: 'Максимальная сумма списания, ₽',
        controlName: 'maxAmount',
        type: 'amount',
        tip: amountTip,
        isHidden: settings['SHOW/MAX_AMOUNT'] !== true,
      }),
    ];
  }

  generateSbpSubAmountTip(settings: DocSettingsMap): string {
    const max = this.#amounts.transform(settingNumber(settings, maxAmount));
    return `Сумма операции должна быть больше 0 ₽ и меньше ${max} ₽.`;
  }

  /** Form, rows and the tip under them. `isNamed`: the shop has a name of its own for the binding. */
  generateSbpSub(
    allSettings: DocSettingsMap,
    isNamed: boolean,
    { anyAccount = false, short = false, hideMerchant = true } = {},
  ) {
    const settings: DocSettingsMap = { ...allSettings, SBP_SUBSCRIPTION_NAME: isNamed };
    const tip = this.generateSbpSubAmountTip(settings);
    return {
      form: this.generateSbpSubFormGroup(settings, anyAccount),
      fields: this.generateSbpSubFormFields(settings, tip, short, hideMerchant),
      tip: settings['SHOW/MAX_AMOUNT'] === true ? unbrokenNumbers(tip) : '',
    };
  }

  /** Tells what became of a binding. After a deletion the list stays in view, and `onOk` loads it anew. */
  spbSubActionAlert(
    brandName: string | undefined,
    success: boolean,
    action: SbpSubAction,
    legalName?: string,
    onOk?: () => unknown,
  ): void {
    void this.#alerts.showAlert({
      header: 'Внимание!',
      message: this.getMessageText(success, brandName, action, legalName),
      buttons:
        action === 'удалена'
          ? [{ text: okLatin, role: 'cancel', handler: () => void onOk?.() }]
          : [
              { text: 'Настройки', role: 'cancel', handler: () => void this.#navigation.backTo(bindings, 'other') },
              { text: 'На главную', handler: () => void this.goHome() },
            ],
    });
  }

  getMessageText(success: boolean, brandName = '', action: SbpSubAction, legalName?: string): string {
    const outcome = success ? ` Привязка счета ${action}` : ' Возникла ошибка. \nПопробуйте позднее';
    return `${brandName} ${legalName ? `(${legalName})` : ''} <br><br>${outcome}`;
  }

  /** After a payment: its code names the shop in another way. */
  prepareSubData(document: SubSource, code: QrDataResponse, settings: SbpSubSettings, accId?: string): SbpSubRequest {
    const { corrFullname: sbpLegalName, corrBankId: sbpMemberId, corrBrandname: sbpBrandName } = code;
    const source = { ...document, accId: Number(accId) ? accId : document.accId };
    return this.bindingRequest(source, { ...code, sbpLegalName, sbpMemberId, sbpBrandName }, settings);
  }

  bindingRequest(source: SubSource, shop: SbpSubTemplate, chosen: SbpSubSettings): SbpSubRequest {
    const onlyBinds = source.sbpQrcTypeCode === '03';
    const request: SbpSubRequest = {
      accId: Number(source.accId),
      agreeRules: isTruthy(source.agreeRules),
      isPayedByQrc: !onlyBinds,
      sbpQrcId: shop.sbpQrcId,
      sbpQrcTypeCode: shop.sbpQrcTypeCode,
      sbpLegalName: shop.sbpLegalName,
      sbpMemberId: shop.sbpMemberId,
      sbpBrandName: shop.sbpBrandName,
      subscriptionPurpose: shop.subscriptionPurpose,
      subscriptionName: chosen.subscriptionName,
      maxAmount: chosen.maxAmount,
      sbpLegalEntity: shop.sbpLegalEntity,
      sbpSubscriptionName: shop.sbpSubscriptionName || chosen.sbpSubscriptionName,
      sbpSubscriptionId: shop.sbpSubscriptionId,
      ...this.getMerchantInfo(shop),
    };
    removeEmptyObjectProps(request);
    return { ...(onlyBinds && { id: source.id ?? '' }), ...request };
  }

  /** Only a code that was made for one purchase tells who sells. */
  getMerchantInfo(code: QrDataResponse): SbpMerchant | undefined {
    if (code.sbpQrcTypeCode !== '02') return undefined;
    const { merchantCountryCode, merchantCity, merchantInn, merchantUrl, salesMode } = code;
    return { merchantCountryCode, merchantCity, merchantInn, merchantUrl, salesMode };
  }

  /** Back to the shop: its site or its app. */
  async navToAnotherApp(link: string | undefined): Promise<void> {
    if (!link) return;
    // Gives the alert or window that was tapped time to close first.
    if (!link.startsWith('http') && isAndroid()) await new Promise((resolve) => setTimeout(resolve, 500));
    await openOutside(link);
  }

  goHome(): Promise<boolean> {
    return this.#navigation.root('home', undefined, { animated: true, animationDirection: 'back' });
  }
}

/** The most that this account can pay. One without money, or of which nothing is known, sets no limit. */
export function withinBalance(max: number, balance: unknown): number {
  const held = readDecimal(balance);
  return held > 0 ? Math.min(max, held) : max;
}

const maxAmount = 'AMOUNT_NUMBER/PAY_MAX_VALUE';

const text = (...validators: ValidatorFn[]) => new FormControl<string | null>(null, validators);

/** A read-only row, which is never a step of the editor. */
const told = (
  title: string,
  controlName: string,
  more: { type?: 'amount'; isHidden?: boolean } = {},
): PaymentFormField =>
  paymentFormField({ title, controlName, type: 'input', fakeDsbl: true, onlyMainForm: true, ...more });

const merchantControls = () => ({
  merchantCountryCode: text(),
  merchantCity: text(),
  merchantInn: text(),
  merchantUrl: text(),
});

const merchantFields = (isHidden = false): PaymentFormField[] => [
  told('Код страны ТСП', 'merchantCountryCode', { isHidden }),
  told('Город фактического адреса ТСП', 'merchantCity', { isHidden }),
  told('Государственный номер налогоплательщика (ИНН ТСП)', 'merchantInn', { isHidden }),
  told('Ссылка на сайт ТСП', 'merchantUrl', { isHidden }),
];
