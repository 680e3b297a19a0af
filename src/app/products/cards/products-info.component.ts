import {
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillic } from '@app/core/utils/button-texts';
import { AlertsService } from '@app/core/alerts/alerts.service';
import type { AlertValues } from '@app/core/alerts/alerts.types';
import { ModalsService } from '@app/core/alerts/modals.service';
import { IconListItemComponent } from '@app/shared/components/icon-list-item/icon-list-item.component';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { SectionTabComponent } from '@app/shared/components/tabs/tab.component';
import { SectionTabsComponent } from '@app/shared/components/tabs/tabs.component';
import { ProductsService } from '@app/accounts/products.service';
import type { Product, ProductAction, ProductActions, ProductType } from '@app/accounts/products.types';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { ProductActionsService } from '../product-actions.service';
import { ProductInfoService } from '../product-info.service';
import { ProductRequestsService } from '../product-requests.service';
import { ProductRequisitesComponent } from '../shared/product-requisites.component';
import { VirtualCardRequisitesComponent } from '../shared/virtual-card-requisites.component';

/** These actions are listed first. */
const first = ['statement', 'requisites'];
const rank = ({ type }: ProductAction): number => first.indexOf(type) + 1 || 3;

/** The products to swipe through and, below, what can be done with the one in front. */
@Component({
  selector: 'app-products-info',
  imports: [
    IconListItemComponent,
    LoadAgainComponent,
    ProductsSliderComponent,
    SectionTabComponent,
    SectionTabsComponent,
  ],
  templateUrl: './products-info.component.html',
  styleUrl: './products-info.component.css',
})
export class ProductsInfoComponent {
  readonly #actions = inject(ProductActionsService);
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #info = inject(ProductInfoService);
  readonly #loader = inject(LoaderControlService);
  readonly #modals = inject(ModalsService);
  readonly #navigation = inject(NavigationService);
  readonly #products = inject(ProductsService);
  readonly #requests = inject(ProductRequestsService);

  /** The product to begin with. */
  readonly currentId = input<string>();
  /** What the customer calls the product in front. */
  readonly changeTitle = output<string>();
  readonly changeId = output<string>();

  /**
   * None when the product in front has left the list, like a locked card that is hidden now: the next one in its place,
   * with the same actions, would be taken for it.
   */
  protected readonly cards = computed(() => {
    const cards = this.#products.productCards();
    const front = this.offered()?.product.id;
    return front && cards?.every(({ id }) => id !== front) ? [] : cards;
  });
  protected readonly frontId = linkedSignal(() => this.currentId());
  /** The first one when the product of that id is gone. */
  protected readonly product = computed(() => {
    const cards = this.cards() ?? [];
    const front = cards.find(({ id }) => id === this.frontId()) ?? cards.at(0);
    return front && this.#products.getProductById(front.id);
  });

  /** The actions on offer, with the product they are for. */
  protected readonly offered = signal<(ProductActions & { product: Product }) | undefined>(undefined);
  /** The tariff loaded last. Its row appears without a loader, so that swiping isn't interrupted. */
  protected readonly tariff = signal<{ id: string; data: InfoListItem[] } | undefined>(undefined);
  protected readonly infoActions = computed(() => {
    const { infoActions = [], product } = this.offered() ?? {};
    const tariff = this.tariff();
    const actions = infoActions.toSorted((one, other) => rank(one) - rank(other));
    if (tariff?.data.length && tariff.id === product?.id) {
      actions.push({ title: 'Тариф', icon: 'tariff', type: 'tariff' });
    }
    return actions;
  });
  protected readonly failed = signal(false);

  protected readonly infoTab = viewChild('info', { read: SectionTabComponent });

  /** What a tap on an action does. */
  readonly #doings: Readonly<Record<string, (product: Product) => unknown>> = {
    pinChange: (product) => this.#navigation.forward('product/card-pin-change', { product }),
    rename: (product) => this.#rename(product),
    additional: ({ id }) => this.#navigation.forward('product/additional-card', { id }),
    'credit-payment': ({ id }) => this.#navigation.forward('payment/credit', { id }),
    reopen: ({ id }) => this.#navigation.forward('product/card-actions', { settings: { id, type: 'reopen' } }),
    lockCard: ({ id }) => this.#navigation.forward('product/card-actions', { settings: { id, type: 'lockCard' } }),
    unlockCard: ({ id }) => this.#navigation.forward('product/card-actions', { settings: { id, type: 'unlockCard' } }),
    replenish: ({ id }) => this.#navigation.forward('payment/selffree', { corrAccId: id, type: 'current' }),
    replenishFromP2p: ({ id }) => this.#navigation.forward('payment/p2p', { corrCardId: id }),
    paymentOrTransfer: ({ id }) => {
      this.#products.selectProduct(id);
      return this.#navigation.forward('payments', {});
    },
    productClose: (product) => this.#close(product),
    'repayment-credit': (credit) => this.#navigation.forward('product/repayment-credit', { credit }),

    // The account of a card has a statement of its own.
    accountStatement: (product) => this.#openStatement(product, 'Операции по счету', 'account'),
    cardStatement: (product) => this.#openStatement(product, 'Операции по карте'),
    operations: ({ id }) => this.#navigation.forward('product/operations', { productId: id }),

    about: (product) => this.#navigation.forward('product/info', this.#info.getProductAbout(product)),
    requisites: (product) =>
      this.#modals.showModal(ProductRequisitesComponent, this.#info.getProductRequisites(product)),
    'requisites-virtual': (card) =>
      this.#modals.showModal(VirtualCardRequisitesComponent, this.#info.getVirtualCardRequisites(card)),
    statement: (product) => this.#openStatement(product, 'Операции по вкладу'),
    paymentSchedule: (credit) =>
      this.#navigation.forward('product/schedule', this.#info.getCreditPaymentSchedule(credit)),
    tariff: () => this.#navigation.forward('product/tariff', { title: 'Тариф', data: this.tariff()?.data }),
    'legal-docs': (credit) => this.#navigation.forward('product/legal-docs', { data: credit }),
  };

  constructor() {
    effect(() => {
      const product = this.product();
      if (product) untracked(() => void this.#show(product));
    });
    effect(() => {
      const product = this.infoTab()?.active() && this.product();
      if (product) untracked(() => void this.#loadTariff(product));
    });
    // Home may have asked for the list, which comes after this page has opened.
    const nothingLeft = computed(() => this.cards()?.length === 0);
    effect(() => {
      if (nothingLeft()) untracked(() => void this.#navigation.root('home'));
    });
  }

  /** Runs at every entry: a payment or a request about a card may have made the list stale. */
  async load(): Promise<void> {
    const again = this.failed();
    this.failed.set(false);
    this.#products.forgetSelectedProduct();
    try {
      await this.#here(this.#loader.during(this.#products.getProducts(this.#products.cleanCache)));
    } catch {
      // No old balance stays to be read or acted on.
      this.#products.clearProducts();
      this.failed.set(true);
      return;
    }
    const product = this.product();
    if (again && product) await this.#show(product);
  }

  protected slideChanged(id: string): void {
    this.frontId.set(id);
    this.changeId.emit(id);
  }

  protected makeAction({ type }: ProductAction): void {
    // An earlier tap may have remembered a product for a catalogue that didn't open, for want of a network.
    this.#products.forgetSelectedProduct();
    const product = this.product();
    // After a swipe the previous card's actions may still be shown for a moment.
    if (product && this.offered()?.product.id === product.id) this.#doings[type]?.(product);
  }

  async #show(product: Product): Promise<void> {
    this.changeTitle.emit(this.#products.getProductInfo(product));
    if (product.vid === '5') void this.#updateCreditCardInfo(product);
    const actions = await this.#actions.getProductActions(product).catch(() => undefined);
    if (product !== this.product()) return;
    this.offered.set(actions && { ...actions, product });
    this.failed.set(!actions);
  }

  /** Reminds of the next payment, as soon as it is known. */
  async #updateCreditCardInfo(card: Product): Promise<void> {
    try {
      const info = await this.#info.getCardInfo(card.id, true);
      this.#info.updateCreditCardNextPaymentInfo(card, info);
    } catch {
      // The card keeps the message it has.
    }
  }

  async #loadTariff({ id }: Product): Promise<void> {
    const data = await this.#info.getTariffInfo(id).catch(() => []);
    if (id === this.product()?.id) this.tariff.set({ id, data });
  }

  #openStatement(product: Product, title: string, productType: ProductType = product.productType): Promise<boolean> {
    const productName = this.#products.getProductInfo(product);
    const { id: productId, currency } = product;
    return this.#navigation.forward('product/statement', { title, productName, productType, productId, currency });
  }

  async #rename({ id }: Product): Promise<void> {
    const rename = ({ alias = '' }: AlertValues): void =>
      void this.#loader.during(this.#products.changeProductAlias(id, alias));
    await this.#alerts.showAlert({
      header: 'Переименовать',
      subHeader: 'Введите название',
      cssClass: 'inverted-accent',
      inputs: [
        { name: 'alias', id: 'rename-input', placeholder: '', attributes: { maxlength: 50, 'aria-label': 'Название' } },
      ],
      buttons: [
        { text: 'Отмена', role: 'cancel' },
        { text: okCyrillic, handler: rename },
      ],
    });
  }

  async #close(product: Product): Promise<void> {
    try {
      const { result, navParams } = await this.#here(this.#loader.during(this.#requests.closeProduct(product)));
      await (result
        ? this.#navigation.forward('product/close', navParams)
        : this.#requests.showProductCloseError(product));
    } catch (error) {
      await this.#alerts.showFailure(error);
    }
  }
}
