import { computed, inject, Injectable, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { BehaviorSubject } from 'rxjs';
import { ApiErrorsService } from '@app/core/api/api-errors.service';
import { ApiService } from '@app/core/api/api.service';
import { CustomerCache } from '@app/core/customer/customer-cache';
import { CustomerSession } from '@app/core/customer/customer-session';
import { SelectedProduct } from '@app/core/customer/selected-product';
import { SettingsService } from '@app/core/storage/settings.service';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { flatProducts, productCards, productsList, shortCards } from './product-lists';
import { productName } from './product-texts';
import type {
  GroupedProducts,
  PickedProduct,
  Product,
  ProductMessage,
  ProductType,
  ShortProductCard,
} from './products.types';

const balancesLifetimeMs = 300_000;

/** The customer's cards, accounts, deposits and credits. */
@Injectable({ providedIn: 'root' })
export class ProductsService {
  readonly #api = inject(ApiService);
  readonly #errors = inject(ApiErrorsService);
  readonly #selected = inject(SelectedProduct);
  readonly #session = inject(CustomerSession);

  /** Undefined from `clearProducts` to the next load. */
  readonly #products = signal<readonly Product[] | undefined>([]);
  readonly #reminders = signal<ReadonlyMap<string, ProductMessage>>(new Map());
  readonly #blockedToo = toSignal(inject(SettingsService).getSettingWithSub('enableBlockedProducts'));
  readonly #shown = computed(() => {
    const all = this.#blockedToo();
    return this.#products()?.filter(({ status }) => all || status === 'new');
  });

  /** The slides of the products screen. Nothing while the products are being loaded anew. */
  readonly productCards = computed(() => {
    const products = this.#shown();
    return products && productCards(products, this.#reminders);
  });
  /** The sections of the home screen. Nothing while the products are being loaded anew. */
  readonly productsList = computed(() => {
    const products = this.#shown();
    return products && productsList(products, this.#reminders);
  });

  /** The binding through which the open payment by QR code is made. */
  readonly sbpSubscriptionId$ = new BehaviorSubject<string | undefined>(undefined);

  /** The list has become old. Screens that show it load it anew; a load that succeeds takes the mark away. */
  cleanCache = false;
  /** Whether an order is in doubt: then each list is old as soon as it has come. `UnansweredOrders` sets it. */
  mayChange = (): boolean => false;

  readonly #lists = new CustomerCache<readonly Product[]>();
  #loading?: Promise<readonly Product[]>;
  /** Another one each time the list becomes old. */
  #age = {};
  /** The list that came last was not empty. */
  #hadProducts = false;
  #timer?: ReturnType<typeof setTimeout>;

  constructor() {
    this.#session.ended$.subscribe(() => {
      this.#hadProducts = false;
      this.clearProducts();
    });
  }

  /** The products in memory. Asks the bank when there are none, and with `force`. */
  getProducts(force = false): Promise<readonly Product[]> {
    if (!this.#timer) this.#startTimer();
    const held = this.#products();
    if (force) return this.#load();
    return held?.length ? Promise.resolve(held) : (this.#loading ?? this.#load());
  }

  /** While the list is loaded anew, as after a payment, the answer is that of the list before. */
  async hasProducts(): Promise<boolean> {
    const loading = this.getProducts();
    if (!this.#hadProducts) return (await loading).length > 0;
    // The screen that needs the list tells its failure.
    loading.catch(() => undefined);
    return true;
  }

  clearProducts(): void {
    this.#products.set(undefined);
    this.#reminders.set(new Map());
    // Read now, because a computed list keeps the old products until it is read again.
    this.productCards();
    this.productsList();
    this.#lists.drop();
    this.#loading = undefined;
    this.forgetSelectedProduct();
  }

  /** Marks the list as old, now and again every five minutes. */
  resetProductsCacheTimer(): void {
    this.cleanCache = true;
    this.#age = {};
    this.#startTimer();
  }

  async getProduct(id: string): Promise<Product | undefined> {
    return this.findProductById(await this.getProducts(), id);
  }

  /** Only from memory. */
  getProductById(id: string): Product | undefined {
    return this.findProductById(this.#products() ?? [], id);
  }

  /** The id may be a form's value, and the bank writes some of those as numbers. */
  findProductById<T extends { id: string }>(list: readonly T[], id: unknown): T | undefined {
    return list.find((item) => item.id === String(id));
  }

  getProductsByType(type: ProductType): Product[] {
    return (this.#products() ?? []).filter(({ productType }) => productType === type);
  }

  /** One flat list of products as the bank groups them in all its answers. */
  prepareProducts(groups: GroupedProducts | null | undefined): Product[] {
    return flatProducts(groups);
  }

  /** The items of an account picker. */
  generateShortProductCards(products: readonly PickedProduct[]): ShortProductCard[] {
    return shortCards(products, this.sbpSubscriptionId$.value);
  }

  async getShortProductCards(): Promise<ShortProductCard[]> {
    return this.generateShortProductCards(await this.getProducts());
  }

  /** The account that an order names, also when the bank doesn't offer it to choose. */
  async getNamedCard(id: unknown, offered: readonly ShortProductCard[]): Promise<ShortProductCard | undefined> {
    const named = this.findProductById(offered, id);
    return named ?? this.findProductById(await this.getShortProductCards().catch(() => []), id);
  }

  /** What the customer calls it: "Моя карта *1234". */
  getProductInfo(product: Product, type: string = product.productType): string {
    return productName(product, type);
  }

  getProductInfoById(id: string): string | undefined {
    const product = this.getProductById(id);
    return product && productName(product);
  }

  getProductTypeById(id: string): ProductType | '' {
    return this.getProductById(id)?.productType ?? '';
  }

  /**
   * Letters: "RUR".
   * @spare
   */
  getProductCurrencyById(id: string): string | undefined {
    return this.getProductById(id)?.currency;
  }

  /** Puts a reminder on the product's card and on its row at home, or takes it away. */
  updateProductCardMessage(id: string, message: ProductMessage | undefined): void {
    const reminders = new Map(this.#reminders());
    if (message) reminders.set(id, message);
    else reminders.delete(id);
    this.#reminders.set(reminders);
  }

  /** Whether the bank took the new name. */
  async changeProductAlias(id: string, alias: string): Promise<boolean> {
    try {
      const body = { id, alias };
      const change = this.#api.put<{ error?: unknown } | null>('rest/personal/product/change_alias', body);
      if ((await this.#session.own(change))?.error) return false;
    } catch {
      return false;
    }
    if (!this.getProductById(id)) return false;
    this.#products.update((products) =>
      products?.map((product) => (product.id === id ? { ...product, alias } : product)),
    );
    return true;
  }

  /** An empty body asks what the document needs. */
  createCreditPayment<T = unknown>(body: object): Promise<T> {
    return this.#api.post<T>('rest/personal/document/create/doc_pay_credit', body);
  }

  /** From where the credit can be paid. */
  async getCreditPaymentData(
    creditId: string,
  ): Promise<{ accIdCards: ShortProductCard[]; docSettings?: DocSetting | DocSetting[] }> {
    const { accIdProducts, docSettings } = await this.createCreditPayment<{
      accIdProducts?: GroupedProducts;
      docSettings?: DocSetting | DocSetting[];
    }>({});
    const cards = this.generateShortProductCards(this.prepareProducts(accIdProducts));
    return { accIdCards: cards.filter(({ id }) => id !== creditId), docSettings };
  }

  /** The next payment form starts with this product. */
  selectProduct(id: string): void {
    this.#selected.id = id;
  }

  /** Only the first form that asks is told: a payment that is begun later has nothing to do with that product. */
  getSelectedProductId(): string | undefined {
    const { id } = this.#selected;
    this.forgetSelectedProduct();
    return id;
  }

  forgetSelectedProduct(): void {
    this.#selected.id = undefined;
  }

  async #load(): Promise<readonly Product[]> {
    this.forgetSelectedProduct();
    // Cleared before the request: whatever makes the list stale from now on may be missing from this answer.
    const wasOld = this.cleanCache;
    const age = this.#age;
    this.cleanCache = this.mayChange();
    const path = 'rest/personal/product?sync=true&with_blocked=true';
    const loading = this.#lists.get(
      '',
      async () => flatProducts(await this.#api.get<GroupedProducts | null>(path)),
      true,
    );
    this.#loading = loading;
    try {
      const products = await loading;
      // The balances from before a payment count only if the new ones don't come.
      if (age !== this.#age) await this.#loading?.catch(() => undefined);
      // Unless a newer list has come before, or the customer's products are to be forgotten.
      if (this.#lists.peek('') === products) {
        this.#reminders.set(new Map());
        this.#products.set(products);
        this.#hadProducts = products.length > 0;
      }
      return products;
    } catch (error) {
      this.cleanCache ||= wasOld;
      // The refusal of an earlier session must not end the one that he has begun since.
      if (this.#loading === loading) await this.#errors.errorHandler(error);
      throw error;
    } finally {
      if (this.#loading === loading) this.#loading = undefined;
    }
  }

  #startTimer(): void {
    clearTimeout(this.#timer);
    this.#timer = setTimeout(() => this.resetProductsCacheTimer(), balancesLifetimeMs);
  }
}
