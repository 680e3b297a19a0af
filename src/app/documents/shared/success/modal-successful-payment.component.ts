import { Component, inject, input } from '@angular/core';
import { mustBeSeen } from '@app/core/navigation/interruptions';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { SuccessPictureComponent } from './success-picture.component';

/** A notice over the screen, for what ends without a success screen. Open it with `showModal` of `ModalsService`. */
@Component({
  selector: 'app-modal-successful-payment',
  imports: [SuccessPictureComponent],
  template: `
    <section role="status">
      <app-success-picture />
      <h2>{{ title() }}</h2>
      <p>{{ text() }}</p>
      <button type="button" (click)="close()">{{ closeButtonCaption() }}</button>
    </section>
  `,
  styles: `
    :host {
      align-items: center;
      justify-content: center;
      padding: 24px;
    }
    section {
      display: grid;
      justify-items: center;
      width: 100%;
      max-width: 342px;
      max-height: 100%;
      overflow: hidden auto;
      border-radius: var(--app-radius-l);
      background: var(--app-paper);
      box-shadow: var(--app-shadow-float);
      text-align: center;
    }
    h2,
    p {
      margin: 0;
      padding: 0 24px;
      text-wrap: balance;
    }
    h2 {
      margin: 16px 0 4px;
      font: var(--app-type-headline);
    }
    p {
      margin-bottom: 24px;
      color: var(--app-ink-2);
      font: var(--app-type-body);
      white-space: pre-line;
    }
    button {
      width: 100%;
      min-height: 52px;
      padding: 8px 24px;
      border: 0;
      border-top: 1px solid var(--app-line);
      background: none;
      color: var(--app-green-text);
      font: var(--app-type-title);
      cursor: pointer;
    }
    :host-context(.md) button {
      text-transform: uppercase;
    }
  `,
  host: { '[attr.title]': 'null' },
})
export class ModalSuccessfulPaymentComponent {
  readonly #modalController = inject(ModalController);

  readonly title = input('Успешно!');
  readonly text = input('');
  readonly closeButtonCaption = input('Закрыть');

  constructor() {
    mustBeSeen();
  }

  close(): void {
    void this.#modalController.dismiss();
  }
}
