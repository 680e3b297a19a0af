import { Component, inject, input } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { RfclDocument } from '@app/accounts/cash-loan.types';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';

/** Reminds of a cash loan that waits for its signature. */
@Component({
  selector: 'app-rfcl-banner',
  imports: [SvgIconComponent],
  template: `
    <div>
      <h2>Завершить оформление кредита</h2>
      <button type="button" (click)="openLink()">Подробнее</button>
    </div>
    <span class="disc"><app-svg-icon icon="credit" /></span>
  `,
  styles: `
    :host {
      display: flex;
      gap: 12px;
      align-items: start;
      justify-content: space-between;
      padding: 16px 16px 4px;
      border-radius: var(--app-radius-m);
      background: var(--app-green-tint);
      box-shadow: var(--app-shadow-card);
    }
    h2 {
      margin: 0;
      font: var(--app-type-title);
      text-wrap: balance;
    }
    button {
      min-height: var(--app-target);
      padding: 0;
      border: 0;
      border-radius: var(--app-radius-s);
      background: none;
      color: var(--app-green-text);
      font: var(--app-type-tab);
    }
    .disc {
      --icon-size: 20px;

      display: grid;
      flex: none;
      place-items: center;
      width: 32px;
      height: 32px;
      border-radius: 50%;
      background: var(--app-credit);
      color: #fff;
    }
  `,
})
export class RfclBannerComponent {
  readonly #navigation = inject(NavigationService);

  readonly document = input.required<Pick<RfclDocument, 'id'>>();

  protected openLink(): void {
    void this.#navigation.forward('product', { id: this.document().id, rfcl: true });
  }
}
