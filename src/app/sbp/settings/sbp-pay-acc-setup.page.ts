import { Component, computed, inject } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { ViewWillEnter } from '@ionic/angular/common';
import { controlSignals } from '@app/core/forms/control-signals';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { ScreenLoading } from '@app/core/loader/screen-loading';
import { SbpService } from '../sbp.service';
import type { SbpPayJoinAnswer } from '../sbp.types';
import { followedOrders } from '../shared/followed-orders';
import { SbpFormComponent } from '../shared/sbp-form.component';
import { SbpUtilsService } from '../shared/sbp-utils.service';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/sbp-pay-setup': { readonly tokenIntentId: string };
  }
}

/** Connects an account to the system's own app, which has sent the customer here and waits for the outcome. */
@Component({
  selector: 'page-sbp-pay-acc-setup',
  imports: [PageComponent, ProductsSliderComponent, SbpFormComponent, SbpLogoComponent],
  template: `
    <app-page
      backBtn
      data-mark="arrow-answers"
      title="Подключение счета к СБПэй"
      [showLessBg]="loading.mayShow(hasAccounts())"
      [customBackBtnFunction]="back"
    >
      <app-sbp-form
        buttonText="Подключить"
        [placeholder]="['slider']"
        [loading]="loading"
        [formGroup]="form"
        [agreeSettings]="initData()?.agreeSettings"
        [buttonDisabled]="!valid()"
        (buttonClicked)="submit()"
      >
        @if (hasAccounts()) {
          <app-products-slider shortType [cards]="initData()?.accIdProducts" [control]="form.controls.accId" />
        } @else {
          <p role="status">Нет доступных счетов</p>
        }
        <app-sbp-logo />
        @for (link of links(); track link.url) {
          <button type="button" (click)="openLink(link.url)">{{ link.text }}</button>
        }
      </app-sbp-form>
    </app-page>
  `,
  styleUrl: './settings-form.css',
})
export class SbpPayAccSetupPage extends BasePage implements ViewWillEnter {
  readonly #joining = followedOrders<SbpPayJoinAnswer & { confirmed?: boolean }>({ done: ['send', 'end'] });
  readonly #sbp = inject(SbpService);
  readonly #utils = inject(SbpUtilsService);
  readonly #tokenIntentId =
    inject(NavigationService).state<'other/sbp-pay-setup'>()?.tokenIntentId ?? this.#sbp.sbpayTokenIntentId$.value;

  protected readonly loading = new ScreenLoading(() => this.#sbp.getSBPayProductsAndSettings(), { atOnce: false });
  protected readonly initData = this.loading.data;
  protected readonly hasAccounts = computed(() => !!this.initData()?.accIdProducts.length);
  protected readonly form = new FormGroup({
    accId: new FormControl<string | null>(null, Validators.required),
    agreeRules: new FormControl<boolean | null>(null),
  });
  protected readonly valid = controlSignals(this.form).valid;
  protected readonly links = computed(() => {
    const { allSettings = {} } = this.initData() ?? {};
    return ['USAGE_AGREEMENT', 'USAGE_TERMS']
      .map((name) => ({ text: allSettings[`${name}/TEXT`], url: String(allSettings[`${name}/URL`] ?? '') }))
      .filter(({ text }) => text);
  });

  ionViewWillEnter(): void {
    void this.loading.load();
  }

  /** An account whose order is confirmed may be joined by now: SBPay is not told that it isn't. */
  readonly back = (): Promise<void> => this.goHome(this.#joining.isOrdered() ? undefined : 'failed');

  protected async submit(): Promise<void> {
    const { accId, agreeRules } = this.form.value;
    const request = { tokenIntentId: this.#tokenIntentId, accId: Number(accId), agreeRules: agreeRules ?? undefined };
    const followed = await this.#joining.run({
      request,
      create: async () => {
        const answer = await this.#sbp.senSBPPayJoinRequest(request);
        if (answer?.errorText) throw answer;
        return { ...answer, confirmed: !!answer?.tokenIntentChallengeValue && !!answer.result };
      },
    });
    if (!followed?.document) return;
    const { result, tokenIntentChallengeValue } = followed.ordered;
    await this.goHome(result || (followed.outcome === 'success' ? 'success' : 'failed'), tokenIntentChallengeValue);
  }

  /** Goes home and, when there is an outcome, hands that to SBPay. */
  protected async goHome(outcome: string | undefined, challenge?: string): Promise<void> {
    this.#sbp.sbpayTokenIntentId$.next('');
    await this.#utils.goHome();
    if (outcome)
      await this.#utils.navToAnotherApp(`sbpay://tokenIntent/${challenge || this.#tokenIntentId}/${outcome}`);
  }

  protected openLink(url: string): void {
    this.#sbp.goUrl(url);
  }
}
