import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import { Outcomes } from '@app/core/navigation/interruptions';
import { untilLeft } from '@app/core/navigation/until-left';
import { errorMessageOf, isAnswer } from '@app/core/utils/errors';
import { pinCode } from '@app/core/utils/words';
import { settingNumber } from '@app/documents/document-settings.service';
import type { DocSettingsMap } from '@app/documents/documents.types';
import { BaseDocumentComponent } from '@app/documents/shared/base-document.component';
import { SuccessfulPaymentComponent } from '@app/documents/shared/success/successful-payment.component';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { PinDotsComponent } from '@app/shared/components/pin-keyboard/pin-dots.component';
import { PinKeyboardComponent } from '@app/shared/components/pin-keyboard/pin-keyboard.component';
import { ProductsService } from '@app/accounts/products.service';
import type { Product } from '@app/accounts/products.types';
import { CardService } from './card.service';

const texts = {
  setting: { done: `${pinCode} успешно установлен!`, failed: `Ошибка установки ${pinCode}а` },
  changing: { done: `${pinCode} успешно изменен!`, failed: `Ошибка изменения ${pinCode}а` },
};

/** Sets the PIN of a card, the first one or another. */
@Component({
  selector: 'app-card-pin-change',
  imports: [ButtonBlockComponent, LoaderComponent, PinDotsComponent, PinKeyboardComponent, SuccessfulPaymentComponent],
  template: `
    @if (paymentCompleted(); as id) {
      <app-successful-payment
        customContinue
        [id]="id"
        [message]="successfulMessage()"
        [clearProducts]="false"
        [hideActions]="true"
        (cancel)="complete.emit()"
      />
    } @else if (loading()) {
      <app-loader />
    } @else {
      <app-button-block height100 buttonText="Подтвердить" [buttonDisabled]="!pin()" (buttonClicked)="confirmPin()">
        <div class="entry">
          <app-pin-dots data-mark="toast-above" [slots]="slots()" [typed]="pin().length" />
          <div data-mark="toast-above">
            <app-pin-keyboard (symbol)="addSymbol($event)" (erase)="eraseSymbol()" />
          </div>
        </div>
      </app-button-block>
    }
  `,
  styles: `
    /* The keys shrink on a short phone, so that the button stays in view. */
    :host {
      --key: clamp(44px, 10.5cqh, 72px);
      --key-gap: clamp(8px, 2cqh, 16px);

      display: block;
      height: 100%;
      container-type: size;
    }
    .entry {
      display: flex;
      flex-direction: column;
      gap: 16px;
      min-height: 100%;
      padding-top: 16px;
    }
    app-pin-dots {
      margin: auto;
    }
  `,
})
export class CardPinChangeComponent extends BaseDocumentComponent implements OnInit {
  readonly #alerts = inject(AlertsService);
  readonly #cards = inject(CardService);
  readonly #flow = new DocumentFlow();
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #outcomes = inject(Outcomes);
  readonly #products = inject(ProductsService);

  /** The card. */
  readonly product = input.required<Product>();
  /** The customer is done here. */
  readonly complete = output<void>();

  readonly pin = signal('');
  readonly loading = signal(true);
  readonly #limits = signal<{ min?: number; max?: number }>({});
  /** The most digits; none can be typed when the bank does not tell. */
  readonly slots = computed(() => this.#limits().max ?? this.#limits().min ?? 0);
  readonly successfulMessage = signal('');
  /** The id of the confirmed request. */
  readonly paymentCompleted = signal<string | undefined>(undefined);

  readonly #texts = computed(() => texts[this.product().installedPin === 'true' ? 'changing' : 'setting']);

  ngOnInit(): void {
    void this.#loadLimits();
  }

  addSymbol(digit: number): void {
    if (this.pin().length < this.slots()) this.pin.update((pin) => `${pin}${digit}`);
  }

  eraseSymbol(): void {
    this.pin.update((pin) => pin.slice(0, -1));
  }

  async confirmPin(): Promise<void> {
    const { min = 0, max } = this.#limits();
    if (this.pin().length < min) {
      const length = max === undefined ? `не менее ${min}` : `от ${min} до ${max}`;
      await this.#loader.showToast(`Длинна ${pinCode}а должна быть ${length} символов`);
    } else {
      await this.#change();
    }
  }

  async #change(): Promise<void> {
    const request = { cardId: this.product().id, pinValue: this.pin() };
    const document = await this.#flow.run({
      request,
      create: () => this.#cards.changeCardPin(request),
      cancelled: () => this.complete.emit(),
      tell: ({ error, perhapsDone }) => (perhapsDone ? this.#alerts.showFailure(error) : this.#tell(error)),
    });
    if (!document) return;
    let message: string | undefined;
    try {
      const asked = this.#cards.requestCardPinChangeDocStatus(document.id);
      message = (await this.#here(this.#outcomes.during(this.#loader.during(asked))))?.response_message;
    } catch (error) {
      if (isAnswer(error)) return this.#tell(error);
      // Only the bank's words about the change are missing.
    }
    this.successfulMessage.set(message || this.#texts().done);
    this.paymentCompleted.set(document.id);
    // Reloaded, since the products screen offers to set or to change the PIN depending on the card.
    this.#products.getProducts(true).catch(() => undefined);
  }

  #tell(error: unknown): Promise<void> {
    return this.#loader.showToast(errorMessageOf(error, this.#texts().failed), 5000);
  }

  async #loadLimits(): Promise<void> {
    const settings = await this.#here(this.#cards.getCardPinChangeSettings().catch((): DocSettingsMap => ({})));
    const size = (name: string): number | undefined => settingNumber(settings, `PIN_VALUE_SIZE/${name}_PIN_SIZE`);
    if ('PIN_VALUE_SIZE/MAX_PIN_SIZE' in settings) this.#limits.set({ min: size('MIN'), max: size('MAX') });
    this.loading.set(false);
  }
}
