import { Component, input, signal } from '@angular/core';
import type { PlainAddress } from '@app/core/navigation/page-states';
import { TranslatePipe } from './translate';

/** One tab of `TabsComponent` with what it shows. */
@Component({
  selector: 'app-tab',
  imports: [TranslatePipe],
  template: `
    @if (active()) {
      <div role="tabpanel" [attr.aria-label]="label() | translate"><ng-content /></div>
    }
  `,
  host: { '[class.active]': 'active()' },
})
export class TabComponent {
  readonly label = input<string>();
  /** Shown in a badge. */
  readonly number = input<number>();
  /** The page that opens when the tab is picked. */
  readonly routerLink = input<PlainAddress>();

  readonly active = signal(false);
}
