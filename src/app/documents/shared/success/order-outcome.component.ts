import { Component, computed, input } from '@angular/core';
import type { OrderSummary } from '@app/documents/documents.types';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import type { DocumentOutcome } from '../document-flow.types';
import { outcomeTitles, SuccessPictureComponent } from './success-picture.component';

/** What became of an order, how much it is and for whom: above the rows of a result, and alone while it is followed. */
@Component({
  selector: 'app-order-outcome',
  imports: [AmountComponent, SuccessPictureComponent],
  template: `
    <app-success-picture [class.busy]="!outcome()" [outcome]="outcome() ?? 'waiting'" />
    <h2>{{ headline() }}</h2>
    @if (order().sum) {
      <app-amount [value]="order().sum" [currency]="order().currency" />
    }
    @if (order().payee; as payee) {
      <p>{{ payee }}</p>
    }
    @if (note(); as text) {
      <p class="note">{{ text }}</p>
    }
  `,
  styles: `
    :host {
      --picture: 160px;

      display: grid;
      justify-items: center;
      padding: 12px 16px 20px;
      text-align: center;
      text-wrap: balance;
    }
    /* On a small phone the first rows stay in sight. */
    @media (max-height: 620px) {
      :host {
        --picture: 112px;

        padding-block: 8px 12px;
      }
    }
    h2 {
      margin: 8px 0 4px;
      font: var(--app-type-headline);
    }
    app-amount {
      font: var(--app-type-total);
    }
    :host(.refused) app-amount {
      color: var(--app-ink-2);
    }
    p {
      min-width: 0;
      margin: 4px 0 0;
      font: var(--app-type-title);
      overflow-wrap: anywhere;
    }
    .note {
      color: var(--app-ink-2);
      font: var(--app-type-body);
    }
  `,
  host: { role: 'status', '[class.refused]': "outcome() === 'refused'" },
})
export class OrderOutcomeComponent {
  readonly order = input.required<OrderSummary>();
  /** Nothing while the bank is still being asked. */
  readonly outcome = input<DocumentOutcome>();
  /** In place of the outcome's own title. */
  readonly title = input<string>();
  /** Why it was refused, or what else the customer must not overlook below. */
  readonly note = input<string>();

  protected readonly headline = computed(() => {
    const outcome = this.outcome();
    return outcome ? (this.title() ?? outcomeTitles[outcome]) : 'Пожалуйста, подождите...';
  });
}
