import { Component, computed, inject, signal } from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular/common';
import { laterSignals } from '@app/core/forms/control-signals';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { okLatin } from '@app/core/utils/button-texts';
import { removeEmptyObjectProps } from '@app/core/utils/values';
import type { PaymentInitData, SbpSubSettings } from '@app/documents/documents.types';
import type { DocumentOutcome } from '@app/documents/shared/document-flow.types';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import { OrderOutcomeComponent } from '@app/documents/shared/success/order-outcome.component';
import { pickedName } from '@app/accounts/shared/picked-name';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ModalsService } from '@app/core/alerts/modals.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { ScreenLoading } from '@app/core/loader/screen-loading';
import { SbpService } from '../sbp.service';
import type { QrDataResponse, SbpSubRequest, SbpSubTemplate } from '../sbp.types';
import { followedOrders } from '../shared/followed-orders';
import { existedBinding } from '../shared/existed-binding';
import { SbpFormComponent } from '../shared/sbp-form.component';
import { type SbpSubForm, SbpUtilsService } from '../shared/sbp-utils.service';
import { SbpSubResultComponent } from './sbp-sub-result.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/sbp-sub-create': SbpSubCreateState;
  }
}

interface SbpSubCreateState {
  readonly template: QrDataResponse | SbpSubRequest;
  readonly mode?: SbpSubSettings['type'];
  /** After a payment: the account that has paid, and the way back to the shop. */
  readonly extraData?: { readonly accId: string; readonly sbpRedirectUrl: string | undefined };
}

/** A shop wants to be allowed to debit an account. After a payment only what is still open is asked for. */
@Component({
  selector: 'page-sbp-sub-create',
  imports: [
    OrderOutcomeComponent,
    PageComponent,
    PaymentFormComponent,
    ProductsSliderComponent,
    SbpFormComponent,
    SbpLogoComponent,
  ],
  template: `
    <app-page backBtn noScroll data-mark="arrow-answers" title="Привязка счета" [customBackBtnFunction]="back">
      @if (sent()) {
        <app-order-outcome [order]="{ payee: brandName }" />
      }
      <app-sbp-form
        [hidden]="sent()"
        [loading]="loading"
        [formGroup]="isShortMode ? undefined : sub()?.form"
        [agreeSettings]="initData()?.agreeSettings"
        [buttonText]="declined() ? '' : isShortMode ? ok : 'Привязать счет'"
        [buttonDisabled]="!valid()"
        [button2Text]="isShortMode ? '' : secondBtnText"
        (buttonClicked)="submit()"
        (button2Clicked)="cancel()"
      >
        @if (sub(); as sub) {
          @if (!isShortMode && !initData()?.accIdProducts?.length) {
            <p class="no-accounts" role="status">Нет доступных счетов</p>
          } @else if (!isShortMode) {
            <app-products-slider
              shortType
              fullProductNumberInfo
              [cards]="initData()?.accIdProducts"
              [control]="sub.form.controls.accId"
            />
          }
          <app-sbp-logo [noMarginTop]="isShortMode" />
          <app-payment-form [sbp]="true" [formGroup]="sub.form" [formFieldsList]="sub.fields" />
          @if (sub.tip; as tip) {
            <p>{{ tip }}</p>
          }
          @if (hint(); as hint) {
            <p class="hint">{{ hint }}</p>
          }
        }
        @if (settledAccount(); as account) {
          <p bottomContent class="account">
            Счет списания <b>{{ pickedName(account) }}</b>
          </p>
        }
      </app-sbp-form>
    </app-page>
  `,
  styleUrl: './binding.css',
})
export class SbpSubCreatePage extends BasePage implements ViewWillEnter {
  readonly #alerts = inject(AlertsService);
  readonly #loader = inject(LoaderControlService);
  readonly #modals = inject(ModalsService);
  readonly #sbp = inject(SbpService);
  readonly #utils = inject(SbpUtilsService);
  readonly #binding = followedOrders({ inSight: true });
  readonly #here = untilLeft();
  readonly #openExisted = existedBinding();
  readonly #state = inject(NavigationService).state<'payment/sbp-sub-create'>();
  readonly #template: SbpSubTemplate = { ...this.#state?.template };

  protected readonly ok = okLatin;
  protected readonly pickedName = pickedName;
  protected readonly isShortMode = !!this.#state?.extraData && this.#state.mode === 'AFTER_PAY';
  protected readonly secondBtnText = this.#template.sbpRedirectUrl ? 'Вернуться в магазин' : 'Отмена';
  protected readonly brandName = this.#template.sbpBrandName;
  protected readonly sent = this.#binding.sent;
  protected readonly loading = new ScreenLoading(() => this.#sbp.getSbpSubSettings(), {
    atOnce: false,
    show: (initData) => this.#build(initData),
  });
  protected readonly initData = this.loading.data;
  protected readonly sub = signal<SbpSubForm | undefined>(undefined);
  /** The shop knows that the customer doesn't want it: there is nothing left to take. */
  protected readonly declined = signal(false);
  protected readonly valid = laterSignals(() => this.sub()?.form).valid;
  protected readonly hint = computed(() => {
    const hint = this.initData()?.allSettings['LINK_HINT'];
    return this.isShortMode || typeof hint !== 'string' ? '' : hint;
  });
  /** The short form has no picker: the account that it binds stands beside its button. */
  protected readonly settledAccount = computed(() => {
    const accId = this.isShortMode && this.#state?.extraData?.accId;
    return this.initData()?.accIdProducts.find(({ id }) => id === accId);
  });

  ionViewWillEnter(): void {
    if (this.#state) void this.loading.load();
  }

  /** Leaving without a binding declines the shop's offer. */
  readonly back = (): void => {
    this.#decline();
    void this.#utils.goHome();
  };

  protected cancel(): void {
    this.#decline();
    const { sbpRedirectUrl } = this.#template;
    void (sbpRedirectUrl ? this.#utils.navToAnotherApp(sbpRedirectUrl) : this.#utils.goHome());
  }

  protected async submit(): Promise<void> {
    const [template, request] = [this.#template, this.#request()];
    const { sbpLegalEntity, sbpQrcId, sbpSubscriptionId } = template;
    const accId = String(request.accId);
    try {
      const asked = this.#sbp.sbpSubscriptionIsExist(accId, sbpLegalEntity, sbpQrcId, sbpSubscriptionId);
      if (await this.#here(this.#loader.during(asked))) {
        await this.#openExisted({
          item: template,
          data: { accId, maxAmount: request.maxAmount },
          initData: this.initData(),
        });
        return;
      }
    } catch (error) {
      await this.#alerts.showFailure(error);
      return;
    }
    const followed = await this.#binding.run({ request, create: () => this.#sbp.createSbpSub(request) });
    if (followed?.document) await this.#showResult(followed.ordered.id, followed.outcome);
  }

  #build(initData: PaymentInitData): void {
    const template = this.#template;
    const sub = this.#utils.generateSbpSub(initData.allSettings, !!template.sbpSubscriptionName, {
      short: this.isShortMode,
      hideMerchant: false,
    });
    const { subscriptionPurpose, sbpLegalName, merchantCountryCode, merchantCity, merchantInn, merchantUrl } = template;
    sub.form.patchValue({
      ...{ subscriptionPurpose, sbpLegalName, merchantCountryCode, merchantCity, merchantInn, merchantUrl },
      corrBrandname: template.sbpBrandName,
      subscriptionName: template.sbpSubscriptionName,
      ...(this.isShortMode && {
        accId: this.#state?.extraData?.accId ?? '',
        agreeRules: !!template['agreeRules'],
      }),
    });
    this.sub.set(sub);
  }

  #request(): SbpSubRequest {
    const template = this.#template;
    const { accId, agreeRules, maxAmount, subscriptionName } = this.sub()!.form.value;
    const chosen = {
      maxAmount: maxAmount ?? undefined,
      // Where the shop names the binding, that name stands.
      subscriptionName: (!template.sbpSubscriptionName && subscriptionName) || undefined,
    };
    const { sbpTspOgrn, sbpTspInn } = template;
    const registered = { sbpTspOgrn, sbpTspInn };
    removeEmptyObjectProps(registered);
    return { ...this.#utils.bindingRequest({ ...template, accId, agreeRules }, template, chosen), ...registered };
  }

  /** Goes home and shows the result in a window there. */
  async #showResult(id: string, outcome: DocumentOutcome): Promise<void> {
    const { corrFullname, sbpLegalName, sbpRedirectUrl } = this.#template;
    const redirectUrl = this.isShortMode ? this.#state?.extraData?.sbpRedirectUrl : sbpRedirectUrl;
    await this.#utils.goHome();
    await this.#modals.showModal(SbpSubResultComponent, {
      id,
      resultStatus: outcome === 'success',
      isOpen: outcome === 'waiting',
      brandName: this.brandName,
      corrFullname,
      sbpLegalName,
      redirectUrl,
    });
  }

  #decline(): void {
    if (this.declined() || this.#binding.isOrdered()) return;
    const { sbpQrcId, id } = this.#template;
    this.declined.set(true);
    this.#binding.decline({ sbpQrcId, id });
  }
}
