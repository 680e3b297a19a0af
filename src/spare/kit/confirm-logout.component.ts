/*
 * Lays a half-transparent sheet with a question and two buttons over its parent. Both buttons
 * dismiss the modal, and the object passed along is the only sign of which one was tapped. The
 * logout itself is left to whoever opened the modal and reads that object.
 */
import { Component, inject } from '@angular/core';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { ButtonComponent } from '@app/shared/components/button/button.component';

/** Asks whether the customer wants to leave; answers { close: true } or { logout: true } and does nothing else. */
@Component({
  selector: 'app-confirm-logout',
  imports: [ButtonComponent],
  template: `
    <div class="question">
      <h2>Выход</h2>
      <p>Вы действительно хотите выйти из приложения?&#32;</p>
      <app-button type="white" shadow (buttonClicked)="close()">Нет</app-button>
      <app-button type="primary" shadow (buttonClicked)="logout()">Да</app-button>
    </div>
  `,
  styles: `
    :host {
      position: absolute;
      inset: 0;
      background: rgb(255 255 255 / 80%);
    }
    .question {
      position: absolute;
      top: 40%;
      left: 10%;
      display: grid;
      grid-template-columns: 47% 47%;
      justify-content: space-between;
      width: 80%;
      text-align: center;
    }
    h2,
    p {
      grid-column: 1 / 3;
      margin: 0 0 16px;
      color: var(--app-ink);
    }
    h2 {
      font: var(--app-type-section);
      font-size: calc(20 * var(--app-px));
    }
    p {
      font: var(--app-type-body);
    }
  `,
})
export class ConfirmLogoutComponent {
  readonly #modalController = inject(ModalController);

  /**
   * "Нет" ends here. The promise of dismiss is dropped on purpose with void, as nothing follows
   * it.
   */
  close(): void {
    void this.#modalController.dismiss({ close: true });
  }

  /**
   * Must keep a key other than that of close(), or the opener couldn't tell yes from no.
   */
  logout(): void {
    void this.#modalController.dismiss({ logout: true });
  }
}
