import { Component, computed, inject, signal } from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular/common';
import { laterSignals } from '@app/core/forms/control-signals';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { readDecimal } from '@app/core/utils/money';
import type { PaymentInitData } from '@app/documents/documents.types';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import { ProductsService } from '@app/accounts/products.service';
import type { ShortProductCard } from '@app/accounts/products.types';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { ScreenLoading } from '@app/core/loader/screen-loading';
import { SbpService } from '../sbp.service';
import type { SbpCreatedDocument, SbpSubscription, SbpSubUpdate } from '../sbp.types';
import { followedOrders } from '../shared/followed-orders';
import { SbpFormComponent } from '../shared/sbp-form.component';
import { type SbpSubAction, type SbpSubForm, SbpUtilsService } from '../shared/sbp-utils.service';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/sbp-sub-edit': { readonly item: SbpSubscription };
  }
}

/** Changes a binding, or ends it. */
@Component({
  selector: 'page-sbp-sub-edit',
  imports: [PageComponent, PaymentFormComponent, ProductsSliderComponent, SbpFormComponent, SbpLogoComponent],
  template: `
    <app-page backBtn noScroll [title]="item?.sbpBrandName">
      <app-sbp-form
        withoutAgreement
        buttonText="Сохранить"
        button2Text="Отключить привязку счета"
        [loading]="loading"
        [buttonDisabled]="!isSaveActive()"
        [button2Disabled]="sendRequestFlag()"
        (buttonClicked)="update()"
        (button2Clicked)="cancel()"
      >
        @if (sub(); as sub) {
          <app-products-slider
            shortType
            fullProductNumberInfo
            [cards]="accounts()"
            [initialId]="item?.accId"
            [control]="sub.form.controls.accId"
          />
          <app-sbp-logo />
          <app-payment-form [sbp]="true" [formGroup]="sub.form" [formFieldsList]="sub.fields" />
          @if (sub.tip; as tip) {
            <p>{{ tip }}</p>
          }
        }
      </app-sbp-form>
    </app-page>
  `,
  styleUrl: './binding.css',
})
export class SbpSubEditPage extends BasePage implements ViewWillEnter {
  readonly #products = inject(ProductsService);
  readonly #sbp = inject(SbpService);
  readonly #utils = inject(SbpUtilsService);
  readonly #binding = followedOrders();

  protected readonly item = inject(NavigationService).state<'payment/sbp-sub-edit'>()?.item;
  protected readonly loading = new ScreenLoading(
    async () => {
      // With the form the picker begins anew, at the binding's own account.
      this.sub.set(undefined);
      // The bound account is named from this list. Without it the form is as good.
      const held = this.#products.getProducts().catch(() => undefined);
      const initData = await this.#sbp.getSbpSubSettings();
      await held;
      return initData;
    },
    { atOnce: false, show: (initData) => this.#build(initData) },
  );
  protected readonly sub = signal<SbpSubForm | undefined>(undefined);
  /** The bound account, and those to which the binding can be moved. */
  protected readonly accounts = signal<readonly ShortProductCard[]>([]);
  readonly #form = laterSignals(() => this.sub()?.form);

  protected readonly sendRequestFlag = computed(() => this.#binding.busy() || this.#binding.sent());
  protected readonly isSaveActive = computed(() => this.#form.valid() && this.#isChanged() && !this.sendRequestFlag());
  readonly #isChanged = computed(() => {
    const { accId, subscriptionName, maxAmount } = this.#form.value() ?? {};
    const item = this.item!;
    return (
      accId !== item.accId ||
      (subscriptionName || '') !== (item.sbpSubscriptionName || item.subscriptionName || '') ||
      (readDecimal(maxAmount) || 0) !== (readDecimal(item.maxAmount) || 0)
    );
  });

  ionViewWillEnter(): void {
    if (this.item) void this.loading.load();
  }

  protected async update(): Promise<void> {
    const { subscriptionToken = '', sbpSubscriptionName } = this.item!;
    const { accId, maxAmount, subscriptionName } = this.sub()!.form.value;
    const request: SbpSubUpdate = {
      accId: accId!,
      maxAmount: readDecimal(maxAmount) || undefined,
      subscriptionToken,
      [sbpSubscriptionName ? 'sbpSubscriptionName' : 'subscriptionName']: subscriptionName || undefined,
    };
    await this.#order('изменена', request, () => this.#sbp.updateSpbSub(request));
  }

  protected async cancel(): Promise<void> {
    const request = { subscriptionToken: this.item!.subscriptionToken ?? '' };
    await this.#order('отключена', request, () => this.#sbp.deleteSbpSub(request));
  }

  /** Sends the order. The alert with its outcome leaves the page, after a success as after a refusal. */
  async #order(action: SbpSubAction, request: object, create: () => Promise<SbpCreatedDocument>): Promise<void> {
    const followed = await this.#binding.run({ request, create });
    if (!followed?.document) return;
    const { sbpBrandName, sbpLegalName } = this.item!;
    this.#utils.spbSubActionAlert(sbpBrandName, followed.outcome === 'success', action, sbpLegalName);
  }

  /** The bank may offer other accounts than the one that the shop debits now. */
  #withBound(accId: string, offered: readonly ShortProductCard[]): readonly ShortProductCard[] {
    if (this.#products.findProductById(offered, accId)) return offered;
    const bound = this.#products.getProductById(accId);
    const unnamed: ShortProductCard = { id: accId, type: 'info', name: 'Текущий счет привязки' };
    return [...(bound ? this.#products.generateShortProductCards([bound]) : [unnamed]), ...offered];
  }

  #build(initData: PaymentInitData): void {
    const { accId, sbpBrandName, sbpLegalName, subscriptionPurpose, maxAmount, ...names } = this.item!;
    const sub = this.#utils.generateSbpSub(initData.allSettings, !!names.sbpSubscriptionName);
    sub.form.patchValue({
      ...{ accId, sbpLegalName, subscriptionPurpose, maxAmount },
      corrBrandname: sbpBrandName,
      subscriptionName: names.sbpSubscriptionName || names.subscriptionName,
    });
    this.accounts.set(this.#withBound(accId, initData.accIdProducts));
    this.sub.set(sub);
  }
}
