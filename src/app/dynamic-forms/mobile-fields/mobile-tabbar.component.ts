/*
 * Draws the entries of a field as a radio group of buttons and writes the code of the tapped one.
 * The buttons stand in two columns and an odd last one takes both, so three entries make a row of
 * two and a wide one below. A tap writes first and then schedules a recalculation through
 * ModalPaymentService.
 */
import { Component, computed } from '@angular/core';
import type { CodedItem } from '../field-config.types';
import { CodedFieldComponent } from '../engine/coded-field';

/** A choice among a few entries, shown side by side. */
@Component({
  selector: 'app-mobile-tabbar',
  template: `
    <span class="title">{{ caption() }}</span>
    <div class="tabs" role="radiogroup" [class.invalid]="invalid()" [attr.aria-label]="caption() + spokenError()">
      @for (item of items(); track item.code) {
        <button
          type="button"
          role="radio"
          [attr.aria-checked]="isChosen(item)"
          [disabled]="locked()"
          (click)="changeTab(item)"
        >
          {{ item.caption }}
        </button>
      }
    </div>
  `,
  styles: `
    .title {
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
    .tabs {
      display: grid;
      grid-template-columns: 1fr 1fr;
      margin-top: 6px;
      padding: 2px;
      border: 1px solid var(--app-line);
      border-radius: 25px;
      background: var(--app-mist);
    }
    .tabs:empty {
      display: none;
    }
    .invalid {
      border-color: var(--app-red);
    }
    button {
      min-width: 0;
      min-height: var(--app-target);
      padding: 4px 12px;
      border-radius: 22px;
      background: none;
      color: var(--app-ink-2);
      font: var(--app-type-tab);
      overflow-wrap: anywhere;
    }
    button:last-child:nth-child(odd) {
      grid-column: span 2;
    }
    [aria-checked='true'] {
      background: var(--app-button-shade), var(--app-green);
      color: #fff;
    }
    button:disabled {
      opacity: 0.5;
    }
  `,
})
export class MobileTabbarComponent extends CodedFieldComponent {
  /**
   * Only a null or undefined caption falls back to the title; an empty string is kept.
   */
  protected readonly caption = computed(() => this.marked(this.config().tabs.caption ?? this.component().title));

  items(): readonly CodedItem[] {
    return this.config().tabs.items();
  }

  protected changeTab({ code }: CodedItem): void {
    // The code is written before the timer starts, so the recalculation 200 ms later works from
    // the new choice. Each tap starts a timer of its own, even a tap on the chosen tab.
    this.write(code);
    this.mps.reCalcSoon();
  }
}
