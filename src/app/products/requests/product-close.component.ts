import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { controlSignals } from '@app/core/forms/control-signals';
import { readDecimal } from '@app/core/utils/money';
import { getDocSetting } from '@app/core/utils/values';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { AgreeRulesComponent } from '@app/documents/shared/agree-rules/agree-rules.component';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import { SuccessfulPaymentComponent } from '@app/documents/shared/success/successful-payment.component';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { FormCheckboxComponent } from '@app/shared/components/form-checkbox/form-checkbox.component';
import { TransferArrowComponent } from '@app/shared/components/transfer-arrow/transfer-arrow.component';
import { ProductsService } from '@app/accounts/products.service';
import type { Product } from '@app/accounts/products.types';
import { isAdditional } from '@app/accounts/shared/additional-card';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { type ClosableType, isEmpty, ProductRequestsService } from '../product-requests.service';
import { InfoComponent } from './info.component';
import { requestOrder } from './request-order';

export const closeTitles: Readonly<Record<ClosableType, string>> = {
  account: 'Закрыть счет',
  deposit: 'Закрыть вклад',
  card: 'Закрыть карту',
};

const depositNotice =
  'Внимание! Проценты будут начислены и выплачены за фактический срок нахождения вклада в Банке по ставке досрочного расторжения, указанной в договоре.';

/** Closes an account, a deposit or a card and sends what is left on it to another product. */
@Component({
  selector: 'app-product-close',
  imports: [
    AgreeRulesComponent,
    ButtonBlockComponent,
    FormCheckboxComponent,
    InfoComponent,
    ProductsSliderComponent,
    ReactiveFormsModule,
    SuccessfulPaymentComponent,
    TransferArrowComponent,
  ],
  template: `
    @if (closedBy(); as id) {
      <app-successful-payment sendOnly successRedirect="home" [id]="id" />
    } @else {
      <app-button-block footerShadow [buttonText]="button()" [buttonDisabled]="!valid()" (buttonClicked)="onSubmit()">
        <app-products-slider shortType [label]="button()" [cards]="source()" />
        @if (targets().length) {
          <app-transfer-arrow [class.unused]="moneyStays()" />
          <app-products-slider
            shortType
            label="Счет зачисления"
            [class.unused]="moneyStays()"
            [cards]="targets()"
            [control]="form.controls.endAccId"
          />
        }
        <div class="notes" [formGroup]="form">
          @if (message(); as text) {
            <app-info [text]="text" />
          }
          @if (type() === 'card') {
            <app-form-checkbox
              formControlName="closeAccCard"
              option="Закрыть счет"
              [isDisabled]="!others().length || keepsAccount()"
            />
          }
          @if (warning(); as text) {
            <app-info type="warning" [text]="text" />
          }
        </div>
        <app-agree-rules bottomContent [formGroup]="form" [docSettings]="docSettings()" />
      </app-button-block>
    }
  `,
  styles: `
    :host {
      display: block;
      height: 100%;
    }
    /* The page scrolls as a whole: the cards must not slide over the green edge behind them. */
    app-button-block {
      height: auto;
      min-height: 100%;
    }
    app-products-slider:first-child {
      padding-top: 8px;
    }
    /* Nothing moves until the box below is ticked. */
    .unused {
      visibility: hidden;
    }
    .notes {
      display: grid;
      gap: 16px;
      padding: 24px 16px 16px;
    }
  `,
})
export class ProductCloseComponent implements OnInit {
  readonly #alerts = inject(AlertsService);
  readonly #flow = new DocumentFlow();
  readonly #products = inject(ProductsService);
  readonly #requests = inject(ProductRequestsService);

  readonly product = input.required<Product>();
  readonly type = input.required<ClosableType>();
  /** The customer's other products of this type. */
  readonly accIdCards = input.required<readonly Product[]>();
  /** Those that can take the money. */
  readonly endAccIdCards = input.required<readonly Product[]>();
  readonly docSettings = input.required<readonly DocSetting[]>();
  /** Height of the green band behind the first card, in px. */
  readonly setBg = output<number>();

  readonly form = new FormGroup({
    endAccId: new FormControl<string | null>(null),
    /** Closes the account of a card with it. */
    closeAccCard: new FormControl(false),
    agreeRules: new FormControl(false),
  });
  readonly #values = controlSignals(this.form);
  protected readonly valid = this.#values.valid;

  protected readonly button = computed(() => closeTitles[this.type()]);
  protected readonly source = computed(() => this.#products.generateShortProductCards([this.product()]));
  protected readonly targets = computed(() => this.#products.generateShortProductCards(this.endAccIdCards()));
  protected readonly message = computed(() =>
    this.type() === 'deposit' ? depositNotice : getDocSetting(this.docSettings(), 'INFO_MESSAGE'),
  );
  /** Further cards on the account of this one. Without any the account always goes with its card. */
  protected readonly others = computed(() =>
    this.type() === 'card' ? this.accIdCards().filter(({ number }) => number === this.product().number) : [],
  );
  /** Other cards need the account, and what is on it, or may be, has nowhere else to go. */
  protected readonly keepsAccount = computed(
    () => this.others().length > 0 && !this.targets().length && !isEmpty(this.product()),
  );
  /** It stays on the account, for the other cards. */
  protected readonly moneyStays = computed(() => this.others().length > 0 && !this.#values.value().closeAccCard);
  protected readonly warning = computed(() => {
    const numbers = this.others().map(({ formattedNumber }) => formattedNumber);
    if (!numbers.length || this.moneyStays()) return undefined;
    const caption = numbers.length > 1 ? 'Также будут закрыты карты' : 'Также будет закрыта карта';
    return `${caption}:<br>${numbers.join(',<br>')}`;
  });
  /** The id of the confirmed request. */
  readonly closedBy = signal<string | undefined>(undefined);

  ngOnInit(): void {
    if (this.type() !== 'card') return;
    // Who closes an additional card mostly goes on with the main one.
    const leaves = isAdditional(this.product()) && this.others().length > 0;
    this.form.controls.closeAccCard.setValue(!leaves && !this.keepsAccount());
    if (!readDecimal(this.product().balance)) this.setBg.emit(0);
  }

  async onSubmit(): Promise<void> {
    if (!this.form.valid) return;
    const send = {
      account: (body: object) => this.#requests.accountClose(body),
      deposit: (body: object) => this.#requests.depositClose(body),
      // The bank may keep what an earlier request has said of the account, unless a changed one says otherwise.
      card: (body: object) => this.#requests.cardClose('id' in body ? { closeAccCard: false, ...body } : body),
    }[this.type()];
    const order = { accId: this.product().id, ...this.form.value };
    const document = await this.#flow.run(requestOrder(order, send, this.#alerts));
    if (!document) return;
    this.closedBy.set(document.id);
    this.setBg.emit(0);
  }
}
