import { Component, computed, inject, input, signal } from '@angular/core';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import type { ClientInfo } from '@app/core/customer/user-data.types';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { isTruthy } from '@app/core/utils/values';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { ModalComponent } from '@app/shared/components/modal/modal.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { GisService } from '../gis.service';
import type { GisInvoice } from '../invoices.types';

/** Window with the ways in which a charge can be paid. Opened without a record of the customer it offers the account. */
@Component({
  selector: 'app-payment-buttons',
  imports: [AmountComponent, ButtonComponent, ModalComponent, SvgIconComponent],
  template: `
    <app-modal noHeightAdjust (close)="close()">
      <p class="total">
        Итого к оплате
        <app-amount [value]="document().amount" [currency]="document().currCodeIso" />
        без учёта комиссии
      </p>
      @if (byAccount()) {
        <app-button shadow (buttonClicked)="pay(false)">Оплатить</app-button>
      }
      @if (bySbp()) {
        <app-button type="primary-outline" (buttonClicked)="pay(true)">
          Оплатить через СБП <app-svg-icon icon="sbp" />
        </app-button>
      }
    </app-modal>
  `,
  styles: `
    .total {
      display: grid;
      gap: 2px;
      margin: 0;
      padding: 0 16px;
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
    app-button {
      margin: 16px 16px 0;
    }
    app-button:last-child {
      margin-bottom: 16px;
    }
    app-amount {
      color: var(--app-ink);
      font: var(--app-type-total);
    }
  `,
  host: { '(click)': 'tapped($event)' },
})
export class PaymentButtonsComponent {
  readonly #gis = inject(GisService);
  readonly #modalController = inject(ModalController);
  readonly #navigation = inject(NavigationService);

  readonly document = input.required<GisInvoice>();
  readonly clientInfo = input<ClientInfo>();

  /** Undefined until the bank's switch has been read. With false a button would show that another one soon replaces. */
  readonly #isSbpOn = signal<boolean | undefined>(undefined);
  readonly #isUnfitForSbp = computed(() => this.#gis.isRequisiteCodeError(this.document()));
  protected readonly byAccount = computed(
    () => !isTruthy(this.clientInfo()?.sbpGisAccept) || this.#isUnfitForSbp() || this.#isSbpOn() === false,
  );
  protected readonly bySbp = computed(() => !!this.#isSbpOn() && !this.#isUnfitForSbp());

  constructor() {
    this.#gis.isEnabledSbpPayInvoices().then(
      (isOn) => this.#isSbpOn.set(isOn),
      () => this.#isSbpOn.set(false),
    );
  }

  /** The window closes at once: its buttons must not be there for a second tap while the page comes in. */
  protected pay(isSbp: boolean): void {
    const [document, clientInfo] = [this.document(), this.clientInfo()];
    void this.#navigation.forward('payment/gis-document-payment', { document, clientInfo, isSbp });
    void this.#modalController.dismiss(isSbp);
  }

  protected close(): void {
    void this.#modalController.dismiss();
  }

  protected tapped({ target }: Event): void {
    if ((target as Element).closest('.total')) this.close();
  }
}
