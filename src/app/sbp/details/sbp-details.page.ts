import { afterRenderEffect, Component, computed, type ElementRef, inject, signal, viewChild } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { withTexts } from '@app/core/utils/values';
import type { OrderSummary } from '@app/documents/documents.types';
import { type DisplayedDocument, ofFastPayment, rowsOf } from '@app/documents/shared/document-rows';
import { followDocuments, outcomeOfState } from '@app/documents/shared/follow-documents';
import { OrderOutcomeComponent } from '@app/documents/shared/success/order-outcome.component';
import { tellsOutcome } from '@app/documents/shared/tells-outcome';
import { ProductsService } from '@app/accounts/products.service';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { InfoListComponent } from '@app/shared/components/info-list/info-list.component';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SbpService } from '../sbp.service';
import type { SbpDetailsState, SbpDocument } from '../sbp.types';
import { AccountInFront } from '../shared/account-in-front';
import { answerSec, followedOrders } from '../shared/followed-orders';
import { existedBinding } from '../shared/existed-binding';
import { SbpUtilsService } from '../shared/sbp-utils.service';
import { bindingRow, sbpDetailsFields } from './sbp-details-fields';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/sbp-details': SbpDetailsState;
  }
}

/** What became of a fast payment. After one in a shop the account can be bound to that shop. */
@Component({
  selector: 'page-sbp-details',
  imports: [ButtonBlockComponent, InfoListComponent, OrderOutcomeComponent, PageComponent, ProductsSliderComponent],
  template: `
    <app-page backBtn noScroll [title]="fields.title" [customBackBtnFunction]="goPayments">
      <app-button-block
        height100
        footerShadow
        [buttonDisplay]="sbpSubManualCreate()"
        [buttonText]="account.isBound() ? 'Изменить счет' : 'Привязать счет'"
        [buttonDisabled]="account.asking()"
        [button2Display]="over() && !!fields.button"
        [button2Text]="sbpSubManualCreate() ? 'Отмена' : (fields.button ?? '')"
        [button2Type]="sbpSubManualCreate() ? 'primary-outline' : 'primary'"
        (buttonClicked)="subButtonClick()"
        (button2Clicked)="buttonClick()"
      >
        @if (isOrdered) {
          <app-order-outcome [order]="order()" [outcome]="outcome()" [title]="sentTitle()" [note]="note()" />
        }
        @if (showProductsSlider && document(); as document) {
          <app-products-slider
            shortType
            [class.in-sight]="sbpSubManualCreate()"
            [cards]="sbpSubSettings?.productCards"
            [initialId]="text(document.accId)"
            (change)="accChange($event)"
          />
        }
        <!-- Focusable, since nothing else here is: a keyboard can only scroll what has the focus. -->
        <app-info-list tabindex="0" [info]="items()" />
        @if (sbpSubManualCreate() && !account.isBound() && sbpSubSettings?.hint; as hint) {
          <p>{{ hint }}</p>
        }
        <div #end></div>
      </app-button-block>
    </app-page>
  `,
  styles: `
    app-products-slider {
      padding: 16px 0;
    }
    /* the rows are long, and the account that a tap would bind must stay in sight */
    .in-sight {
      position: sticky;
      z-index: 1;
      top: 0;
      border-bottom: 1px solid var(--app-line);
      background: var(--app-paper);
    }
    app-info-list {
      height: auto;
    }
    p {
      margin: 8px 16px 24px;
      color: var(--app-ink-2);
      font: var(--app-type-note);
      text-align: center;
      text-wrap: balance;
    }
  `,
})
export class SbpDetailsPage extends BasePage {
  readonly #alerts = inject(AlertsService);
  readonly #navigation = inject(NavigationService);
  readonly #products = inject(ProductsService);
  readonly #sbp = inject(SbpService);
  readonly #utils = inject(SbpUtilsService);
  readonly #binding = followedOrders();
  readonly #follow = followDocuments();
  readonly #openExisted = existedBinding();
  readonly #state = this.#navigation.state<'payment/sbp-details'>();
  readonly #code = this.#state?.qrDataResponse ?? {};

  protected readonly isOrdered = !!this.#state?.id;
  protected readonly sbpSubSettings = this.#state?.sbpSubSettings;
  protected readonly fields = sbpDetailsFields(this.#state?.docType ?? '', this.#code.sbpRedirectUrl);
  protected readonly showProductsSlider = !!this.sbpSubSettings?.enabled && this.sbpSubSettings.type === 'AFTER_PAY';
  protected readonly account = new AccountInFront();

  /** The order, once its state is known. */
  protected readonly document = signal<SbpDocument | undefined>(undefined);
  protected readonly rows = signal<readonly InfoListItem[]>([]);
  protected readonly items = computed(() => [{ title: 'sbp' }, ...this.rows()]);
  /** The order was sent, but its status is unknown. The customer must not be led to repeat it. */
  protected readonly sent = signal(false);
  protected readonly over = computed(() => this.sent() || !!this.document());

  protected readonly order = computed((): OrderSummary => {
    const [document, ordered = {}] = [this.document(), this.#state?.order];
    if (!document) return ordered;
    const payee = this.text(document[this.fields.payee ?? '']) || ordered.payee;
    const sum = document['amountAll'] || document['amount'];
    return { sum, currency: ofFastPayment(document as DisplayedDocument), payee };
  });
  protected readonly outcome = computed(() =>
    this.over() ? outcomeOfState(this.document()?.status, this.#state?.docType) : undefined,
  );
  protected readonly sentTitle = computed(() => (this.sent() ? 'Документ отправлен!' : undefined));
  protected readonly binding = signal<InfoListItem | undefined>(undefined);
  protected readonly note = computed(() => {
    const { title, value } = this.binding() ?? {};
    return title ? `${title}: ${value}` : this.text(this.document()?.['declineInfo']);
  });
  /** The account can be bound here and now. */
  protected readonly sbpSubManualCreate = signal(false);
  protected readonly end = viewChild<ElementRef<HTMLElement>>('end');
  protected readonly text = (value: unknown): string => String(value ?? '');

  constructor() {
    super();
    tellsOutcome(() => this.document() && this.#state?.id, this.over);
    this.account.isBound.set(!!this.sbpSubSettings?.isExistSub);
    // The state of a binding is the last row: whoever ordered it here looks for it there.
    afterRenderEffect(() => {
      if (this.binding() && this.showProductsSlider) this.end()?.nativeElement.scrollIntoView({ block: 'nearest' });
    });
    if (this.#state && this.isOrdered) void this.#show(this.#state);
  }

  readonly goPayments = (): void => {
    void this.#navigation.root('payments', undefined, { animated: true, animationDirection: 'back' });
  };

  protected accChange(accId: string): void {
    void this.account.check(accId, this.#code);
  }

  protected async subButtonClick(): Promise<void> {
    const [document, settings, code] = [this.document(), this.sbpSubSettings, this.#code];
    if (!document || !settings || this.#binding.busy()) return;
    const accId = this.account.id() ?? this.text(document.accId);
    if (this.account.isBound()) {
      await this.#openExisted({ item: code, data: { accId, maxAmount: '' } });
    } else if (settings.maxAmountEnabled || settings.subscriptionNameEnabled) {
      await this.#navigation.forward('payment/sbp-sub-create', {
        template: this.#utils.prepareSubData(document, code, settings),
        mode: settings.type,
        extraData: { accId, sbpRedirectUrl: code.sbpRedirectUrl },
      });
    } else {
      await this.#bind(document, accId);
    }
  }

  protected async buttonClick(): Promise<void> {
    if (this.sbpSubManualCreate()) {
      this.sbpSubManualCreate.set(false);
      this.#binding.decline({ sbpQrcId: this.#code.sbpQrcId });
    }
    const { sbpRedirectUrl } = this.#code;
    await (sbpRedirectUrl ? this.#utils.navToAnotherApp(sbpRedirectUrl) : this.#utils.goHome());
  }

  async #show({ id, docType, docModule, maxReqWaitSec }: SbpDetailsState): Promise<void> {
    this.#products.resetProductsCacheTimer();
    const order = { id, docType, docModule };
    const { document } = await this.#follow<SbpDocument>(order, {
      seconds: maxReqWaitSec,
      inSight: true,
      ...this.fields.ends,
    });
    this.#products.resetProductsCacheTimer();
    this.document.set(document);
    this.sent.set(!document);
    const { docId, docType: bindingType = '', docModule: bindingModule } = this.sbpSubSettings ?? {};
    if (docId) {
      const binding = { id: docId, docType: bindingType, docModule: bindingModule };
      const followed = await this.#follow<SbpDocument>(binding, { seconds: answerSec });
      this.#showBinding(document, followed);
      if (!followed.document) await this.#alerts.showFailure(followed.failure);
    } else if (document) {
      this.rows.set(rowsOf(withTexts(document), this.fields.rows));
      const isPaid = document.status?.toLowerCase() === 'end';
      this.sbpSubManualCreate.set(this.showProductsSlider && isPaid && !this.account.isBound());
    }
  }

  async #bind(document: SbpDocument, accId: string): Promise<void> {
    const request = this.#utils.prepareSubData(document, this.#code, this.sbpSubSettings ?? {}, accId);
    const followed = await this.#binding.run({ request, create: () => this.#sbp.createSbpSub(request) });
    // The offer stays while a code is unanswered: the next tap asks the bank what became of it.
    if (!followed && this.#binding.mayBeDone()) return;
    this.sbpSubManualCreate.set(false);
    this.#showBinding(document, followed);
  }

  #showBinding(document: SbpDocument | undefined, binding: { document?: SbpDocument } | undefined): void {
    const fields = sbpDetailsFields(this.#state?.docType ?? '', this.#code.sbpRedirectUrl, true);
    const row = bindingRow(binding);
    this.rows.set([...(document ? rowsOf(withTexts(document), fields.rows) : []), row]);
    this.binding.set(row);
  }
}
