/*
 * Fills a full-page modal with a drawing, a short announcement and one button. The modal's own
 * close event and the button both lead to close(), so there is a single way out. The drawing is
 * inline SVG and hidden from screen readers, which get the heading and the text instead. Its signs
 * share the style of "svg text"; the rule for ".coins text" is more specific and brings the three
 * currency signs down from 22px to 16px.
 */
import { Component, inject } from '@angular/core';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { ModalComponent } from '@app/shared/components/modal/modal.component';

/** Announces products that the app can't open yet. */
@Component({
  selector: 'app-new-products-placeholder',
  imports: [ButtonComponent, ModalComponent],
  template: `
    <app-modal fullpage (close)="close()">
      <div class="notice">
        <svg viewBox="0 0 235 158" width="235" height="158" aria-hidden="true">
          <g fill="#e3f0fb">
            <path d="M8 60a13 13 0 0 1 24-6 11 11 0 0 1 18 9 9 9 0 0 1-3 17H14a10 10 0 0 1-6-20Z" />
            <path d="M186 38a12 12 0 0 1 23-5 10 10 0 0 1 17 8 8 8 0 0 1-3 16h-32a10 10 0 0 1-5-19Z" />
          </g>
          <rect x="28" y="70" width="84" height="54" rx="7" fill="#9ccbf0" transform="rotate(-14 70 97)" />
          <rect x="124" y="62" width="84" height="54" rx="7" fill="#6fb1e3" transform="rotate(12 166 89)" />
          <path d="m27 92 82-20 3 11-82 20ZM128 68l82 17-2 11-82-17Z" fill="#4a8fc7" />
          <rect x="86" y="12" width="66" height="134" rx="11" fill="#4a8fc7" />
          <rect x="91" y="20" width="56" height="118" rx="6" fill="#f4f9fe" />
          <rect x="99" y="32" width="40" height="8" rx="4" fill="#c5dff4" />
          <rect x="99" y="46" width="28" height="6" rx="3" fill="#c5dff4" />
          <circle cx="119" cy="88" r="20" fill="#9ccbf0" />
          <text x="119" y="96">%</text>
          <g fill="#cfe6f8" stroke="#6fb1e3" stroke-width="2">
            <circle cx="56" cy="134" r="15" />
            <circle cx="182" cy="132" r="15" />
            <circle cx="166" cy="24" r="12" />
          </g>
          <g class="coins">
            <text x="56" y="140">₽</text>
            <text x="182" y="138">$</text>
            <text x="166" y="30">€</text>
          </g>
          <path
            fill="#9ccbf0"
            d="M66 22c1 6 3 8 9 9-6 1-8 3-9 9-1-6-3-8-9-9 6-1 8-3 9-9ZM218 116c1 5 2 6 7 7-5 1-6 2-7 7-1-5-2-6-7-7 5-1 6-2 7-7Z"
          />
        </svg>
        <h2>Скоро!</h2>
        <p>Вы сможете заказать карту, открыть счет, вклад и оформить кредит прямо в мобильном приложении</p>
        <app-button (buttonClicked)="close()">Продолжить</app-button>
      </div>
    </app-modal>
  `,
  styles: `
    .notice {
      display: grid;
      gap: 16px;
      justify-items: center;
      padding: 64px 24px 24px;
      text-align: center;
    }
    svg text {
      fill: #2f74a7;
      font: 700 22px var(--app-font);
      text-anchor: middle;
    }
    .coins text {
      font-size: 16px;
    }
    h2 {
      margin: 16px 0 0;
      font: var(--app-type-headline);
    }
    p {
      margin: 0 0 16px;
      text-wrap: balance;
    }
    app-button {
      width: 100%;
    }
  `,
})
export class NewProductsPlaceholderComponent {
  /**
   * Used only to dismiss; opening this notice is the business of the caller.
   */
  readonly #modalController = inject(ModalController);

  /**
   * Dismisses without data, as there is no choice to report: a caller can't tell the button from
   * the modal's own close. Anything that has to differ between the two needs separate handlers in
   * the template. The promise is dropped, so nothing here waits for the modal to go.
   */
  protected close(): void {
    void this.#modalController.dismiss();
  }
}
