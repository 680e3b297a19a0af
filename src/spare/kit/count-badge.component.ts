/*
 * Shows a number in a pill and caps it: 99 stays "99", 100 becomes "99+".
 */
import { Component, input } from '@angular/core';

/** A badge with a count; hidden for zero. */
@Component({
  selector: 'app-count-badge',
  template: `
    @if (count(); as count) {
      <span>{{ count > 99 ? '99+' : count }}</span>
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    span {
      display: inline-grid;
      flex: none;
      place-items: center;
      min-width: 18px;
      min-height: 18px;
      margin-left: 6px;
      padding: 0 5px;
      border-radius: var(--app-radius-pill);
      background: var(--app-orange);
      color: #fff;
      font: var(--app-type-micro);
    }
  `,
})
export class CountBadgeComponent {
  /**
   * Undefined counts as zero: neither draws the span, and as the host has no box of its own, no
   * gap remains.
   */
  readonly count = input<number>();
}
