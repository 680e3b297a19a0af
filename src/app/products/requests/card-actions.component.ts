import { Component, computed, inject, input, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import type { CreatedDocument } from '@app/core/confirm/confirm.types';
import { controlSignals } from '@app/core/forms/control-signals';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { checkDocSetting } from '@app/core/utils/values';
import { AgreeRulesComponent } from '@app/documents/shared/agree-rules/agree-rules.component';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import type { OrderWords } from '@app/documents/shared/document-flow.types';
import { SuccessfulPaymentComponent } from '@app/documents/shared/success/successful-payment.component';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { FormInputComponent } from '@app/shared/components/form-input/form-input.component';
import { FormSelectComponent } from '@app/shared/components/form-select/form-select.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { ScreenLoading } from '@app/core/loader/screen-loading';
import { PlaceholderLoadingComponent } from '@app/shared/components/placeholder-loading/placeholder-loading.component';
import { ProductsService } from '@app/accounts/products.service';
import { type CardRequestData, ProductRequestsService } from '../product-requests.service';
import { requestOrder } from './request-order';

export interface CardActionSettings {
  /** The card. */
  id: string;
  type: 'reopen' | 'lockCard' | 'unlockCard';
}

interface CardRequest {
  button: string;
  /** Set for a request that costs money, where a repeated one would be charged again. */
  pays?: OrderWords;
  reason: string;
  /** The name of the card's field in the request. */
  card: 'accId' | 'corrAccId';
  skeleton: readonly string[];
  load: () => Promise<CardRequestData>;
  send: (body: object) => Promise<CreatedDocument>;
}

/** Asks the bank to reissue, lock or unlock a card. */
@Component({
  selector: 'app-card-actions',
  imports: [
    AgreeRulesComponent,
    ButtonBlockComponent,
    FormInputComponent,
    FormSelectComponent,
    PlaceholderLoadingComponent,
    ReactiveFormsModule,
    SuccessfulPaymentComponent,
  ],
  template: `
    @if (orderedId(); as id) {
      <app-successful-payment customContinue sendOnly [id]="id" (cancel)="goOn()" />
    } @else if (data(); as data) {
      <app-button-block
        height100
        [buttonText]="request().button"
        [buttonDisabled]="!valid()"
        (buttonClicked)="onSubmit()"
      >
        <form [formGroup]="form">
          @if (data.reasons) {
            <app-form-select formControlName="reason" [label]="request().reason" [options]="data.reasons" />
          } @else {
            <app-form-input
              formControlName="reason"
              [label]="request().reason"
              (keydown.enter)="onSubmit()"
              (keydown.shift.enter)="onSubmit()"
            />
          }
          @if (form.controls.secretWord.enabled) {
            <app-form-input
              formControlName="secretWord"
              label="Кодовое слово"
              (keydown.enter)="onSubmit()"
              (keydown.shift.enter)="onSubmit()"
            />
          }
        </form>
        <app-agree-rules bottomContent [formGroup]="form" [docSettings]="data.docSettings" />
      </app-button-block>
    } @else {
      <app-placeholder-loading [fields]="request().skeleton" />
    }
  `,
  styles: `
    :host {
      display: block;
      height: 100%;
    }
    form {
      display: grid;
      gap: 14px;
      padding: 16px 16px 32px;
    }
  `,
})
export class CardActionsComponent {
  readonly #alerts = inject(AlertsService);
  readonly #flow = new DocumentFlow();
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #products = inject(ProductsService);
  readonly #requests = inject(ProductRequestsService);

  readonly settings = input.required<CardActionSettings>();

  readonly form = new FormGroup({
    /** A code where the bank has a list of reasons, else the customer's own words. */
    reason: new FormControl<string | null>(null, Validators.required),
    secretWord: new FormControl<string | null>({ value: null, disabled: true }, Validators.required),
    agreeRules: new FormControl(false),
  });
  protected readonly valid = controlSignals(this.form).valid;
  protected readonly data = new ScreenLoading(() => this.request().load(), {
    button: okCyrillicSmall,
    show: ({ docSettings }) => {
      const asksSecretWord = this.settings().type === 'reopen' && checkDocSetting(docSettings, 'SECRET_WORD');
      if (asksSecretWord) this.form.controls.secretWord.enable();
    },
  }).data;
  /** The id of the confirmed request. */
  readonly orderedId = signal<string | undefined>(undefined);

  readonly #kinds: Readonly<Record<CardActionSettings['type'], CardRequest>> = {
    reopen: {
      button: 'Перевыпустить',
      pays: { title: 'Перевыпуск карты' },
      reason: 'Причина перевыпуска',
      card: 'corrAccId',
      skeleton: ['input', 'input'],
      load: () => this.#requests.getReopenCardData(),
      send: (body) => this.#requests.loadReopenCardData(body),
    },
    lockCard: {
      button: 'Заблокировать',
      reason: 'Причина блокировки',
      card: 'accId',
      skeleton: ['input', 'input'],
      load: () => this.#requests.getLockCardData(),
      send: (body) => this.#requests.lockCard(body),
    },
    unlockCard: {
      button: 'Разблокировать',
      reason: 'Основание разблокировки',
      card: 'accId',
      skeleton: ['input'],
      load: () => this.#requests.getUnlockCardData(),
      send: (body) => this.#requests.unlockCard(body),
    },
  };
  protected readonly request = computed(() => this.#kinds[this.settings().type]);

  async onSubmit(): Promise<void> {
    if (!this.form.valid) return;
    const { reason, ...others } = this.form.value;
    const { card, send, pays } = this.request();
    const order = { [card]: this.settings().id, [this.data()?.reasons ? 'reason' : 'description']: reason, ...others };
    const document = await this.#flow.run({ ...requestOrder(order, send, this.#alerts), pays });
    if (document) this.orderedId.set(document.id);
  }

  /** A locked card may be hidden now. The product screen would open empty, and lead home by itself. */
  protected async goOn(): Promise<void> {
    // When the bank doesn't answer, the product screen asks again and tells.
    await this.#here(this.#loader.during(this.#products.getProducts())).catch(() => undefined);
    const cards = this.#products.productCards();
    const isListed = !cards || cards.some(({ id }) => id === this.settings().id);
    await (isListed ? this.#navigation.back() : this.#navigation.root('home'));
  }
}
