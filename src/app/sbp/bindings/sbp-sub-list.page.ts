import { Component, computed, type ElementRef, inject, signal, viewChild } from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular/common';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { ProductsService } from '@app/accounts/products.service';
import { pickedName } from '@app/accounts/shared/picked-name';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { folded } from '@app/core/utils/text';
import { groupBy } from '@app/core/utils/values';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { ListEndComponent } from '@app/shared/components/list-end/list-end.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { NothingHereComponent } from '@app/shared/components/nothing-here/nothing-here.component';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { SbpService } from '../sbp.service';
import type { SbpPermissions, SbpSubscription } from '../sbp.types';
import { followedOrders } from '../shared/followed-orders';
import { SbpUtilsService } from '../shared/sbp-utils.service';
import { ScreenLoading } from '@app/core/loader/screen-loading';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/sbp-sub-list': undefined;
  }
}

const pageSize = 25;

const nameOf = ({ subscriptionName, sbpBrandName }: SbpSubscription): string => subscriptionName || sbpBrandName || '';
/** What a row shows of its binding. */
const shopOf = (item: SbpSubscription): string => folded(`${nameOf(item)}\n${item.sbpLegalName ?? ''}`);

/** The shops that may debit the customer's accounts. */
@Component({
  selector: 'page-sbp-sub-list',
  imports: [
    ButtonBlockComponent,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    ListEndComponent,
    LoadAgainComponent,
    NothingHereComponent,
    PageComponent,
    SbpLogoComponent,
    SvgIconComponent,
  ],
  template: `
    <app-page
      backBtn
      noScroll
      pageSearch
      title="Настройки привязки счета"
      [customBackBtnFunction]="goBack"
      (searchValue)="searchSub($event)"
    >
      @if (loading.state() === 'ready') {
        <app-button-block height100 noScroll footerShadow buttonText="На главную" (buttonClicked)="btnClicked()">
          <div #area class="ion-content-scroll-host">
            <app-sbp-logo noMarginTop noMarginBottom />
            @if (!subList().length) {
              <app-nothing-here icon="doc-config">Нет действующих подписок</app-nothing-here>
            }
            @for (item of pagedSubList(); track item.subscriptionToken) {
              <ion-item-sliding #row>
                <ion-item button [detail]="false" (click)="editSub(item)">
                  <div>
                    <h3>{{ nameOf(item) }}</h3>
                    <span>{{ item.sbpLegalName }}</span>
                    @if (accounts().get(item); as account) {
                      <span>{{ account }}</span>
                    }
                  </div>
                </ion-item>
                <ion-item-options side="end">
                  <ion-item-option color="danger" (click)="row.close(); deleteSub(item)">
                    <app-svg-icon icon="delete" /><span class="app-unseen">Удалить</span>
                  </ion-item-option>
                </ion-item-options>
              </ion-item-sliding>
            }
            @if (pagedSubList().length < filteredSubList().length) {
              <app-list-end [after]="pagedSubList()" (reached)="loadMoreSubs()" />
            }
          </div>
        </app-button-block>
      } @else if (loading.failed()) {
        <app-load-again (again)="initPage()" />
      }
    </app-page>
  `,
  styles: `
    .ion-content-scroll-host {
      height: 100%;
      overflow: hidden auto;
    }
    ion-item {
      --padding-start: 16px;
      --inner-padding-end: 16px;
      --border-color: var(--app-line);
    }
    ion-item div {
      min-width: 0;
      padding: 12px 0;
    }
    h3 {
      margin: 0;
      font: var(--app-type-body);
    }
    span {
      display: block;
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
    ion-item-option {
      --background: var(--app-red);

      min-width: 72px;
    }
  `,
})
export class SbpSubListPage extends BasePage implements ViewWillEnter {
  readonly #navigation = inject(NavigationService);
  readonly #products = inject(ProductsService);
  readonly #sbp = inject(SbpService);
  readonly #utils = inject(SbpUtilsService);
  readonly #binding = followedOrders();

  protected readonly loading = new ScreenLoading(
    () => Promise.all([this.#sbp.getSbpSubList(), this.#products.getShortProductCards().catch(() => [])]),
    { atOnce: false, show: () => this.searchSub('') },
  );
  protected readonly nameOf = nameOf;
  protected readonly subList = computed(() => this.loading.data()?.[0] ?? []);
  /** Two accounts bound to one shop: only their names tell the rows apart. */
  protected readonly accounts = computed(() => {
    const [list = [], cards = []] = this.loading.data() ?? [];
    const alike = [...groupBy(list, shopOf).values()].filter(({ length }) => length > 1).flat();
    return new Map(alike.map((item) => [item, pickedName(cards.find(({ id }) => id === item.accId))]));
  });
  protected readonly area = viewChild<ElementRef<HTMLElement>>('area');
  readonly #search = signal('');
  readonly #shown = signal(pageSize);
  protected readonly filteredSubList = computed(() =>
    this.subList().filter((item) => folded(nameOf(item)).includes(folded(this.#search()))),
  );
  protected readonly pagedSubList = computed(() => this.filteredSubList().slice(0, this.#shown()));
  #settings?: SbpPermissions['settings'];

  ionViewWillEnter(): void {
    this.initPage();
  }

  readonly goBack = (): void => {
    const options = { animated: true, animationDirection: 'back' } as const;
    void this.#navigation.root('other/sbp-setup', { settings: this.#settings }, options);
  };

  protected initPage(): void {
    this.#sbp.getSbpPermissionsSettings().then(
      ({ settings }) => (this.#settings = settings),
      () => undefined,
    );
    void this.loading.load();
  }

  protected searchSub(text: string): void {
    this.#search.set(text);
    this.#shown.set(pageSize);
    this.area()?.nativeElement.scrollTo(0, 0);
  }

  protected loadMoreSubs(): void {
    this.#shown.update((count) => count + pageSize);
  }

  protected editSub(item: SbpSubscription): void {
    void this.#navigation.forward('payment/sbp-sub-edit', { item });
  }

  protected async deleteSub({ subscriptionToken = '', sbpBrandName, sbpLegalName }: SbpSubscription): Promise<void> {
    const request = { subscriptionToken };
    const followed = await this.#binding.run({ request, create: () => this.#sbp.deleteSbpSub(request) });
    if (!followed?.document) return;
    const isDone = followed.outcome === 'success';
    this.#utils.spbSubActionAlert(sbpBrandName, isDone, 'удалена', sbpLegalName, () => this.initPage());
  }

  protected btnClicked(): void {
    void this.#utils.goHome();
  }
}
