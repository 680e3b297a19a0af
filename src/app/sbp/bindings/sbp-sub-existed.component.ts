import { Component, computed, inject, signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { readDecimal } from '@app/core/utils/money';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { InfoListComponent } from '@app/shared/components/info-list/info-list.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SbpService } from '../sbp.service';
import type { SbpSubExistedState, SbpSubUpdate } from '../sbp.types';
import { AccountInFront } from '../shared/account-in-front';
import { SbpUtilsService } from '../shared/sbp-utils.service';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/sbp-sub-existed': SbpSubExistedState;
  }
}

/** The shop is bound to an account already: the customer may choose another one, and sees it once more before it counts. */
@Component({
  selector: 'app-sbp-sub-existed',
  imports: [ButtonBlockComponent, InfoListComponent, PageComponent, ProductsSliderComponent],
  template: `
    <app-page backBtn noScroll title="Привязка счета">
      @if (state; as state) {
        <app-button-block
          height100
          [buttonDisplay]="!account.isBound()"
          [buttonText]="confirmExistedSub() ? 'Изменить счет' : 'Сохранить изменения'"
          [button2Display]="true"
          [button2Text]="confirmExistedSub() ? 'Отмена' : 'Вернуться в магазин ТСП'"
          [button2Type]="confirmExistedSub() ? 'primary-outline' : 'primary'"
          (buttonClicked)="update(state)"
          (button2Clicked)="cancel(state)"
        >
          @if (!confirmExistedSub()) {
            <app-products-slider
              shortType
              fullProductNumberInfo
              [cards]="state.initData.accIdProducts"
              [initialId]="account.id()"
              (change)="slideChanged($event, state)"
            />
          }
          <app-info-list [info]="rows()" />
          @if (account.isBound()) {
            <p bottomContent class="hint" role="status">Такая привязка счета уже существует</p>
          }
        </app-button-block>
      }
    </app-page>
  `,
  styleUrl: './binding.css',
  styles: `
    app-info-list {
      height: auto;
      margin-top: 24px;
    }
  `,
})
export class SbpSubExistedComponent extends BasePage {
  readonly #flow = new DocumentFlow();
  readonly #loader = inject(LoaderControlService);
  readonly #sbp = inject(SbpService);
  readonly #utils = inject(SbpUtilsService);

  protected readonly state = inject(NavigationService).state<'payment/sbp-sub-existed'>();
  protected readonly account = new AccountInFront();
  /** The second of two taps sends the change. */
  protected readonly confirmExistedSub = signal(false);
  /** Once the account stands among the rows it stays there, and follows the picker. */
  readonly #isAccountListed = signal(false);

  protected readonly rows = computed(() => {
    const { item, initData } = this.state!;
    const card = initData.accIdProducts.find(({ id }) => id === this.account.id());
    return [
      { title: 'sbp' },
      { title: 'Счет списания', value: this.#isAccountListed() ? card?.accountNumber : undefined },
      { title: 'Наименование ЮЛ', value: item.sbpLegalName },
      { title: 'Назначение подписки', value: item.subscriptionPurpose },
      { title: 'Наименование подписки', value: item.sbpSubscriptionName },
    ].filter(({ title, value }) => value || title === 'sbp');
  });

  constructor() {
    super();
    this.account.id.set(this.state?.data.accId ?? '');
  }

  protected slideChanged(accId: string, { item }: SbpSubExistedState): void {
    void this.#loader.during(this.account.check(accId, item, true));
  }

  protected async update({ item, data, subscriptionToken }: SbpSubExistedState): Promise<void> {
    if (!this.confirmExistedSub()) {
      this.confirmExistedSub.set(true);
      this.#isAccountListed.set(true);
      return;
    }
    const request: SbpSubUpdate = {
      accId: Number(this.account.id()),
      maxAmount: readDecimal(data.maxAmount) || undefined,
      subscriptionName: item.subscriptionName,
      subscriptionToken,
    };
    const changed = await this.#flow.run({ request, create: () => this.#sbp.updateSpbSub(request) });
    if (!changed) this.confirmExistedSub.set(false);
    else this.#utils.spbSubActionAlert(nameOf(item), true, 'изменена', item.sbpLegalName);
  }

  protected cancel({ item }: SbpSubExistedState): void {
    const { sbpRedirectUrl } = item;
    void (sbpRedirectUrl ? this.#utils.navToAnotherApp(sbpRedirectUrl) : this.#utils.goHome());
  }
}

/** A paid code names its shop in another way than a binding. */
const nameOf = ({ sbpBrandName, corrBrandname }: SbpSubExistedState['item']): string | undefined =>
  sbpBrandName || corrBrandname;
