import { Component, input, output } from '@angular/core';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';

/** A charge to be paid, or the document that pays one. */
export interface RequisitesEntry {
  readonly id?: string;
  readonly info?: { readonly description?: string };
  readonly description?: string;
  readonly amount?: string;
  readonly currency?: string;
  readonly currCodeIso?: string;
}

/** Charges that are paid together. A tap on one asks for its requisites. */
@Component({
  selector: 'app-payment-requisites-list',
  imports: [AmountComponent, SvgIconComponent],
  template: `
    @for (entry of invoices(); track entry.id) {
      <button type="button" (click)="requisiteClicked.emit(entry)">
        <span class="what">
          <span>{{ entry.info?.description ?? entry.description }}</span>
          <app-amount [value]="entry.amount" [currency]="entry.currency || entry.currCodeIso" />
          @if (isDeclined()(entry)) {
            <em>Отклонено</em>
          }
        </span>
        <app-svg-icon icon="back" />
      </button>
    }
  `,
  styles: `
    button {
      display: flex;
      gap: 12px;
      align-items: center;
      width: 100%;
      min-height: 56px;
      margin: 0;
      padding: 12px 16px;
      border: 0;
      border-bottom: 1px solid var(--app-line);
      background: none;
      color: var(--app-ink-2);
      font: var(--app-type-note);
      text-align: start;
    }
    .what {
      display: grid;
      flex: 1;
      gap: 4px;
      min-width: 0;
      overflow-wrap: anywhere;
    }
    app-amount {
      color: var(--app-ink);
      font: var(--app-type-title);
    }
    em {
      color: var(--app-red);
      font-style: normal;
    }
    app-svg-icon {
      --icon-size: 16px;

      color: var(--app-ink-3);
      transform: scaleX(-1);
    }
  `,
})
export class PaymentRequisitesListComponent<Entry extends RequisitesEntry> {
  readonly invoices = input<readonly Entry[]>([]);
  /** Nothing is paid for these. */
  readonly isDeclined = input<(entry: Entry) => boolean>(() => false);
  readonly requisiteClicked = output<Entry>();
}
