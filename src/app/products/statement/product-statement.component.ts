import { Component, computed, inject, input, linkedSignal, type OnInit, signal } from '@angular/core';
import { untilLeft } from '@app/core/navigation/until-left';
import { AttachmentService } from '@app/core/utils/attachment.service';
import { folded } from '@app/core/utils/text';
import { debounce } from '@app/core/utils/values';
import type { ChosenFilters } from '@app/operations/operations.types';
import { OperationsFiltersComponent } from '@app/operations/shared/operations-filters.component';
import { type Period, PeriodChoiceService } from '@app/operations/shared/period-choice.service';
import { countDates, periodLabels } from '@app/operations/shared/periods';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ModalsService } from '@app/core/alerts/modals.service';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { LongListDirective } from '@app/shared/components/long-list/long-list.directive';
import { NothingHereComponent } from '@app/shared/components/nothing-here/nothing-here.component';
import { SearchFieldComponent } from '@app/shared/components/search-field/search-field.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { ProductsService } from '@app/accounts/products.service';
import type { ProductType } from '@app/accounts/products.types';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { ProductStatmentService } from './product-statement.service';
import type { Statement, StatementDay, StatementEntry, StatementParams } from './statement.types';

const operationsTypes = ['Все операции', 'Приход', 'Расход'] as const;

/** What came and went during a period, by days. */
@Component({
  selector: 'app-product-statement',
  imports: [
    AmountComponent,
    LoadAgainComponent,
    LoaderComponent,
    LongListDirective,
    NothingHereComponent,
    SearchFieldComponent,
    SvgIconComponent,
  ],
  templateUrl: './product-statement.component.html',
  styleUrl: './product-statement.component.css',
})
export class ProductStatementComponent implements OnInit {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #modals = inject(ModalsService);
  readonly #periods = inject(PeriodChoiceService);
  readonly #products = inject(ProductsService);
  readonly #attachments = inject(AttachmentService);
  readonly productStatmentService = inject(ProductStatmentService);

  /** "account" for the account behind a card. */
  readonly productType = input<ProductType>();
  /** The product's id. */
  readonly product = input.required<string>();
  readonly currency = input<string>();

  /** "save" while a file is on its way. */
  readonly loadingIcon = signal('');

  /** The period of a card is fixed. */
  protected readonly showDateLabel = computed(() => this.productType() !== 'card');
  /** The period on screen; it changes together with the statement. */
  protected readonly period = linkedSignal<Period>(() => {
    const code = this.showDateLabel() ? '3months' : 'month';
    return { code, dates: countDates(code), label: periodLabels[code]! };
  });
  protected readonly statement = signal<Statement | undefined>(undefined);
  protected readonly loading = signal(true);
  /** Before the first statement all rows are there, unseen: they keep the place of what comes. */
  protected readonly summary = computed(() => {
    const { info } = this.statement() ?? {};
    const { incomeBalance = 0, totalIncome = 0, totalOutcome = 0, outcomeBalance = 0 } = info ?? {};
    return [
      { title: 'Входящий остаток', value: incomeBalance, hidden: !incomeBalance },
      { title: 'Приход', value: totalIncome, signed: true },
      { title: 'Расход', value: totalOutcome, signed: true },
      // The "c" of its last word is Latin: the text is agreed letter by letter.
      { title: 'Исходящий оcтаток', value: outcomeBalance, hidden: !outcomeBalance },
    ].filter(({ hidden }) => !info || !hidden);
  });

  protected readonly dayOf = ({ transactions }: StatementDay): string => transactions[0]?.date ?? '';
  /** The height of a day in px, assuming that its rows' details take one line. */
  protected readonly sizeOf = ({ transactions }: StatementDay): number => 39 + 43 * transactions.length;

  /** A new statement shows whole, whatever was searched for before. */
  protected readonly transactionsGroups = linkedSignal(() => this.statement()?.transactions ?? []);

  #filters: Pick<ChosenFilters, 'amountFrom' | 'amountTo'> = { amountFrom: 0, amountTo: 0 };
  #selectedType: string = operationsTypes[0];
  #searchString = '';
  readonly #search = debounce(() => this.#filterStatement(), 500);
  #request?: object;

  ngOnInit(): void {
    void this.getStatement();
  }

  /** Loads the statement of a period. The one on screen stays until the answer, and after a failure. */
  async getStatement(period = this.period()): Promise<void> {
    const request = (this.#request = {});
    this.loading.set(true);
    try {
      const statement = await this.#here(this.#load(period));
      if (request !== this.#request) return;
      this.period.set(period);
      this.statement.set(statement);
    } catch (error) {
      // Without a statement the page shows by itself that it could not load.
      if (request === this.#request && this.statement()) void this.#alerts.showFailure(error);
    } finally {
      if (request === this.#request) this.loading.set(false);
    }
  }

  /** Saves the statement of the period on screen as a file. */
  async savePdf(type: 'pdf' | 'xls'): Promise<void> {
    this.loadingIcon.set('save');
    try {
      const file = await this.#here(this.productStatmentService.getPdf(this.product(), this.period().dates, type));
      await this.#attachments.extractAttachment(file, `statement.${type}`, type);
    } catch (error) {
      void this.#alerts.showFailure(error);
    } finally {
      this.loadingIcon.set('');
    }
  }

  protected async showDateTypeSelect(): Promise<void> {
    const period = await this.#periods.ask(this.period().dates);
    if (period) await this.getStatement(period);
  }

  protected async openFilters(): Promise<void> {
    const filters = { ...this.#filters, operationsTypes, selectedType: this.#selectedType };
    const chosen = await this.#modals.showModal<ChosenFilters>(OperationsFiltersComponent, { filters });
    if (!chosen) return;
    this.#filters = chosen;
    this.#selectedType = chosen.operationsTypes ?? operationsTypes[0];
    this.#filterStatement();
  }

  protected searchChange(text: string): void {
    this.#searchString = text;
    this.#search();
  }

  async #load({ dates }: Period): Promise<Statement> {
    const id = this.product();
    let params: StatementParams = { id, paramName: 'account_id', dates };
    if (this.productType() === 'account') {
      const product = await this.#products.getProduct(id);
      if (product?.productType === 'card' && product.number) {
        params = { id: product.number, paramName: 'account_number', dates };
      }
    }
    return this.productStatmentService.getStatement(params);
  }

  #filterStatement(): void {
    const { amountFrom, amountTo } = this.#filters;
    const text = folded(this.#searchString);
    const [, income, outcome] = operationsTypes;
    // Without bounds a sum that can't be read stays, too.
    const fits = ({ amount, details }: StatementEntry): boolean =>
      (!amountFrom || Math.abs(amount) >= amountFrom) &&
      (!amountTo || Math.abs(amount) <= amountTo) &&
      (this.#selectedType !== income || amount > 0) &&
      (this.#selectedType !== outcome || amount < 0) &&
      folded(details).includes(text);
    this.transactionsGroups.set(
      (this.statement()?.transactions ?? [])
        .map(({ date, transactions }) => ({ date, transactions: transactions.filter(fits) }))
        .filter(({ transactions }) => transactions.length),
    );
  }
}
