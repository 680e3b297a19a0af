import { Component, computed, inject, input } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { getStatusHighlight } from '@app/core/utils/document-status';
import type { OrderSummary } from '@app/documents/documents.types';
import { outcomeOfState } from '@app/documents/shared/follow-documents';
import { rowsOf, type Row } from '@app/documents/shared/document-rows';
import { OrderOutcomeComponent } from '@app/documents/shared/success/order-outcome.component';
import { openOutside } from '@app/platform/browser';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { InfoListComponent } from '@app/shared/components/info-list/info-list.component';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { InvoicesService } from '../invoices.service';
import { chargeRow, type InfoFieldConfig } from './info-items';

interface InfoDocument {
  readonly currCodeIso?: string;
  readonly currCode?: string;
  readonly status?: string;
  readonly docType?: string;
  readonly amountAll?: string | number;
  readonly amount?: string | number;
  readonly corrBrandname?: string;
  readonly corrFullname?: string;
  readonly corrName?: string;
  readonly sbpRedirectUrl?: string;
  readonly declineInfo?: string;
}

/** A single charge, or its payment, row by row; below the rows the ways on. */
@Component({
  selector: 'app-gis-document-info',
  imports: [ButtonBlockComponent, InfoListComponent, OrderOutcomeComponent, SbpLogoComponent],
  template: `
    <app-button-block
      button2Type="primary-outline"
      [height100]="showDocumentBtn()"
      [footerShadow]="showDocumentBtn()"
      [buttonDisplay]="showDocumentBtn()"
      [buttonText]="isNavigateRoot() ? 'На главную' : 'Закрыть'"
      [button2Display]="hasSecondButton()"
      [button2Text]="isQrSbp() ? 'Вернуться на сайт ТСП' : 'Еще один платеж'"
      [button2Shadow]="false"
      (buttonClicked)="navigate()"
      (button2Clicked)="additionalButtonClick()"
    >
      @if (isNavigateRoot() && document()) {
        <app-order-outcome [order]="order()" [outcome]="outcome()" [note]="document()?.declineInfo" />
      }
      @if (withSbpLogo()) {
        <app-sbp-logo noMarginTop [noMarginBottom]="isNavigateRoot()" />
      }
      <!-- Focusable, since nothing else here is: a keyboard can only scroll what has the focus. -->
      <app-info-list tabindex="0" [info]="rows()" />
    </app-button-block>
  `,
  styles: `
    :host {
      display: block;
    }
    :host(.whole) {
      height: 100%;
    }
    app-info-list {
      height: auto;
      padding-inline: 16px;
    }
  `,
  host: { '[class.whole]': 'showDocumentBtn()' },
})
export class GisDocumentInfoComponent {
  readonly #invoices = inject(InvoicesService);
  readonly #navigation = inject(NavigationService);

  readonly document = input<InfoDocument>();
  readonly info = input<readonly InfoFieldConfig[]>([]);
  readonly withSbpLogo = input(false);
  readonly showDocumentBtn = input(true);
  /** The payment is over: no way leads back to its form. */
  readonly isNavigateRoot = input(false);
  readonly isQrSbp = input(false);

  protected readonly rows = computed(() => {
    const document = this.document();
    const row = (field: InfoFieldConfig): Row => (field.pipe === 'status' ? markedState : chargeRow(field, true));
    return document ? rowsOf(document, this.info().map(row)) : [];
  });
  protected readonly hasSecondButton = computed(() =>
    this.isQrSbp() ? !!this.document()?.sbpRedirectUrl?.trim() : this.isNavigateRoot(),
  );

  protected readonly order = computed(() => summaryOf(this.document() ?? {}));
  protected readonly outcome = computed(() => outcomeOfState(stateOf(this.document()), this.document()?.docType));

  protected async navigate(): Promise<void> {
    if (!this.isNavigateRoot()) {
      await this.#navigation.back();
      return;
    }
    await this.#navigation.root('home', undefined, { animated: true, animationDirection: 'forward' });
    this.#invoices.searchInvoices(true);
  }

  protected async additionalButtonClick(): Promise<void> {
    if (this.isQrSbp()) {
      await openOutside(this.document()?.sbpRedirectUrl ?? '');
      return;
    }
    // Searches anew, so that the list no longer offers the charge that was paid.
    this.#invoices.searchInvoices(true);
    await this.#navigation.backTo('payment/gis', 'payments');
  }
}

const stateOf = ({ status }: InfoDocument = {}): string | undefined =>
  status?.toLowerCase() === 'success' ? 'end' : status;

/** A charge, or the document that pays it. */
export const summaryOf = (document: InfoDocument): OrderSummary => ({
  sum: document.amountAll || document.amount,
  currency: document.currCodeIso || document.currCode,
  payee: document.corrBrandname || document.corrFullname || document.corrName,
});

/** Each word of a state, which may come in any case. */
const capitalized = (text: string): string => text.replace(/(^|\s)\S/g, (letter) => letter.toUpperCase());

const markedState: Row = (document) => {
  const state = stateOf(document)?.toLowerCase();
  return {
    title: 'Статус',
    value: capitalized(document.statusCaption ?? ''),
    // Only a refusal is red here, not what was cancelled.
    class: (state !== 'cancel' && getStatusHighlight(state, document.docType)) || 'pending',
  };
};
