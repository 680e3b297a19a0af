import { Component, output } from '@angular/core';
import { ButtonComponent } from '@app/shared/components/button/button.component';

/** Stands where a screen has nothing to show because the bank did not answer. */
@Component({
  selector: 'app-load-again',
  imports: [ButtonComponent],
  template: `
    <p>Не удалось загрузить данные</p>
    <app-button noBottomMode type="tinted" (buttonClicked)="again.emit()">Повторить</app-button>
  `,
  styles: `
    :host {
      display: block;
      max-width: 280px;
      margin: 48px auto;
      text-align: center;
    }
    p {
      margin: 0 0 24px;
      font: var(--app-type-headline);
      text-wrap: balance;
    }
  `,
})
export class LoadAgainComponent {
  readonly again = output<void>();
}
