import { computed, Directive, inject, input, type OnInit, type Signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillic } from '@app/core/utils/button-texts';
import type { PaymentFormField } from '@app/documents/payment-form.types';
import { ProductsService } from '@app/accounts/products.service';
import type { ShortProductCard } from '@app/accounts/products.types';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { oneAtATime } from '@app/core/loader/one-at-a-time';
import { ScreenLoading } from '@app/core/loader/screen-loading';

/** A template or a finished payment to fill a form with. */
export type PaymentPrefill = Readonly<Record<string, unknown>>;

/**
 * Base of the payment forms. They open with what the bank tells about their kind of payment; a tap goes on to the
 * confirmation, or rewrites the template that is being changed.
 */
@Directive()
export abstract class BasePaymentComponent<Data> implements OnInit {
  protected readonly alerts = inject(AlertsService);
  protected readonly loader = inject(LoaderControlService);
  protected readonly navigation = inject(NavigationService);
  protected readonly products = inject(ProductsService);
  protected readonly here = untilLeft();
  readonly #loading = new ScreenLoading<Data>(() => this.load(), {
    atOnce: false,
    show: (data) => this.open(data),
  });

  readonly #selectedId = this.products.getSelectedProductId();

  readonly template = input<PaymentPrefill>();
  /** When set, the form edits this template and pays nothing. */
  readonly templateId = input<string>();

  /** The bank's data for the form. Until they are there the page shows a placeholder. */
  protected readonly data = this.#loading.data;
  /** For whatever a tap starts: a second one does nothing meanwhile, on whichever button. */
  protected readonly alone = oneAtATime(<T>(work: () => Promise<T>) => work());
  protected readonly submitButtonText = computed(() => (this.templateId() ? 'Сохранить' : 'Далее'));
  /** The button of the alert that tells why a template can't be saved. Without one the heading is "Ошибка". */
  protected readonly notSavedButton: string | undefined = okCyrillic;

  /** Whether the form is complete and waits for no answer from the bank. */
  protected abstract readonly ready: Signal<boolean>;

  /** Asks for what the form can't do without, and for nothing else. */
  protected abstract load(): Promise<Data>;

  /** Fills the form before it is shown. False: there is no form to show, and the customer has been told why. */
  protected abstract open(data: Data): boolean;

  /** Sends the form with the template's `id`. */
  protected abstract rewrite(id: string): Promise<unknown>;

  /**
   * Asks for the fee and opens the confirmation. Every request here runs under the loader: a step editor opened
   * meanwhile would lie over the confirmation.
   */
  protected abstract pay(): Promise<void>;

  ngOnInit(): void {
    void this.loadSettings();
  }

  async loadSettings(): Promise<void> {
    await this.#loading.load();
    if (this.#loading.failed() && (await this.alerts.closed())) await this.leave();
  }

  /** Leaves a form that could not be opened. */
  protected leave(): Promise<unknown> {
    return this.navigation.back();
  }

  /** Reloads the form's data when the customer comes back after a payment, which has changed the balances. */
  async refresh(): Promise<void> {
    if (!this.data() || !this.products.cleanCache) return;
    // The old balances would look as if nothing had been paid, so one failure isn't the end.
    const data = await this.here(this.load().catch(() => this.load())).catch(() => undefined);
    if (data) this.data.set(data);
  }

  async onSubmit(): Promise<void> {
    if (!this.ready()) return;
    const templateId = this.templateId();
    await this.alone(() => (templateId ? this.saveTemplate(templateId) : this.pay()));
  }

  async saveTemplate(id: string): Promise<void> {
    try {
      await this.here(this.loader.during(this.rewrite(id)));
      await this.navigation.back();
    } catch (error) {
      await this.alerts.showFailure(error, this.notSavedButton);
    }
  }

  /** Whether the form begins with the consent to the bank's rules: a favourite keeps it, as a text. */
  protected hasConsent(): boolean {
    return this.template()?.['agreeRules'] === 'true';
  }

  /** The product from whose screen the customer has come. A favourite that he changes keeps its own. */
  protected selectedId(): string | undefined {
    return this.templateId() ? undefined : this.#selectedId;
  }

  /**
   * The first of the `wanted` products that is still offered, or else the one from whose screen the customer came, or
   * else the first of all.
   */
  protected firstOffered(cards: readonly ShortProductCard[], ...wanted: unknown[]): string | undefined {
    const offered = [...wanted, this.selectedId()].map((id) => this.products.findProductById(cards, id)).find(Boolean);
    return (offered ?? cards[0])?.id;
  }

  /** The bank's help texts under the fields. A form opens without them. */
  protected async showHelps(
    fields: readonly PaymentFormField[],
    asked: Promise<Record<string, string>>,
  ): Promise<void> {
    const helps = await asked.catch((): Record<string, string> => ({}));
    for (const { controlName = '', tip } of fields) if (helps[controlName]) tip.set(helps[controlName]);
  }

  /** For `open`: there is nothing to pay from. */
  protected noAccounts(): false {
    void this.alerts.noPaymentAccs();
    return false;
  }
}
