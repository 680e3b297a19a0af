import { Component, output } from '@angular/core';

export const noRate = 'Курс перевода не найден';

/** Stands above the button of a form that can't go on without the bank's rate. */
@Component({
  selector: 'app-no-rate',
  template: `{{ noRate }} <button type="button" (click)="again.emit()">Повторить</button>`,
  styles: `
    :host {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: 12px;
      padding: 8px 16px 0;
      color: var(--app-red);
      font: var(--app-type-tab);
    }
    button {
      min-height: var(--app-target);
      padding: 0;
      border: 0;
      background: none;
      color: var(--app-green-text);
      font: inherit;
      cursor: pointer;
    }
  `,
  host: { role: 'status' },
})
export class NoRateComponent {
  protected readonly noRate = noRate;
  readonly again = output<void>();
}
