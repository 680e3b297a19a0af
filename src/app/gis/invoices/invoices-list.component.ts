import { Component, computed, inject, input, output, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { somethingCame } from '@app/core/navigation/deaf-place';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { sumMoney } from '@app/core/utils/money';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { NothingHereComponent } from '@app/shared/components/nothing-here/nothing-here.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { GisService } from '../gis.service';
import { InvoicesService } from '../invoices.service';
import type { InvoiceListItem } from '../invoices.types';
import { BottomAmountBlockComponent } from '../shared/bottom-amount-block.component';
import { CardPaymentComponent } from '../shared/card-payment.component';
import { ChargeActions } from '../shared/charge-actions';
import { SearchingComponent } from '../shared/searching.component';
import { chargesToPay } from './charges-to-pay';

/** The customer's charges. Each is paid by itself, or several are marked and paid together through fast payments. */
@Component({
  selector: 'app-invoices-list',
  imports: [
    BottomAmountBlockComponent,
    ButtonComponent,
    CardPaymentComponent,
    NothingHereComponent,
    SearchingComponent,
    SvgIconComponent,
  ],
  templateUrl: './invoices-list.component.html',
  styleUrl: './invoices-list.component.css',
})
export class InvoicesListComponent {
  readonly #gis = inject(GisService);
  readonly #invoices = inject(InvoicesService);
  readonly #navigation = inject(NavigationService);
  protected readonly actions = new ChargeActions();

  readonly selectMode = input(false);
  /** Marking begins, or begins anew. */
  readonly selectModeChanged = output<void>();

  protected readonly invoices = toSignal(this.#invoices.invoices$);
  protected readonly searchFailed = this.#invoices.searchFailed;
  readonly #docs = toSignal(this.#invoices.docs$);
  protected readonly docsArrayLength = computed(() => this.#docs()?.length ?? 0);
  protected readonly isSbpOn = signal(false);

  protected readonly shown = computed(() =>
    this.invoices()?.filter((invoice) => !this.selectMode() || this.#isMarkable(invoice)),
  );
  protected readonly canSelect = computed(
    () => this.isSbpOn() && !!this.invoices()?.some((invoice) => this.#isMarkable(invoice)),
  );
  /** In the order in which they were marked. */
  protected readonly selection = signal<readonly InvoiceListItem[]>([]);
  protected readonly sum = computed(() => sumMoney(...this.selection().map(({ amount }) => amount)));
  protected readonly selectionLine = computed(() => chargesToPay(this.selection().length));

  constructor() {
    this.#gis.isEnabledSbpPayInvoices().then(
      (isOn) => this.isSbpOn.set(isOn),
      () => undefined,
    );
    // What was marked in an earlier list may be paid by now.
    this.#invoices.invoices$.pipe(takeUntilDestroyed()).subscribe(() => this.#clearSelection());
    this.#invoices.searchInvoices();
  }

  protected selectInvoice(invoice: InvoiceListItem, selected: boolean): void {
    // The button that pays comes over the last charges.
    if (!this.selection().length) somethingCame();
    invoice.selected.set(selected);
    const others = this.selection().filter((other) => other !== invoice);
    this.selection.set(selected ? [...others, invoice] : others);
  }

  protected showOptions({ info }: InvoiceListItem): void {
    if (!this.selectMode()) void this.actions.showOptions(info);
  }

  protected toggleSelectMode(): void {
    this.#clearSelection();
    this.selectModeChanged.emit();
  }

  protected navigateToMultiplePayment(): void {
    void this.#navigation.forward('invoices/payment', { invoices: this.selection() });
  }

  refresh(): void {
    this.#invoices.searchInvoices(true);
  }

  openDocs(): void {
    void this.#navigation.forward(this.#docs()?.length === 0 ? 'invoices/new-document' : 'invoices/documents');
  }

  #isMarkable({ info }: InvoiceListItem): boolean {
    return !this.#gis.isRequisiteCodeError(info);
  }

  #clearSelection(): void {
    for (const { selected } of this.selection()) selected.set(false);
    this.selection.set([]);
  }
}
