/*
 * Draws the given list and keeps no state: a toast's own `closed` carries no value, so the toast
 * is added here, and it disappears once the owner passes a list without it. Tracking by id lets
 * the others keep their countdowns.
 */
import { Component, input, output } from '@angular/core';
import { type Toast, ToastComponent } from './toast.component';

/** The stack of toasts in the top right corner. */
@Component({
  selector: 'app-toast-container',
  imports: [ToastComponent],
  template: `
    @for (toast of toasts(); track toast.id) {
      <app-toast [toast]="toast" (closed)="closed.emit(toast)" />
    }
  `,
  styles: `
    :host {
      position: fixed;
      inset: calc(var(--app-inset) + 16px) 16px auto auto;
      display: grid;
      gap: 8px;
      overflow: visible;
      width: min(320px, 100% - 32px);
      margin: 0;
      padding: 0;
      border: 0;
      background: none;
    }
  `,
})
export class ToastContainerComponent {
  readonly toasts = input.required<readonly Toast[]>();
  readonly closed = output<Toast>();
}
