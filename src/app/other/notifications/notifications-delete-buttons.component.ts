import { Component, effect, input, output } from '@angular/core';
import { somethingCame } from '@app/core/navigation/deaf-place';
import { readStep } from '@app/core/navigation/headings';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';

/** Slides in from below while something is chosen. */
@Component({
  selector: 'app-notifications-delete-buttons',
  imports: [SvgIconComponent],
  template: `
    <button type="button" [disabled]="!showDeleteButtons()" (click)="deleteSelected.emit()">
      <app-svg-icon icon="delete" />Удалить выбранные
    </button>
    <button type="button" class="all" [disabled]="!showDeleteButtons()" (click)="deleteAll.emit()">
      <app-svg-icon icon="delete" />Удалить всё
    </button>
  `,
  styles: `
    :host {
      position: absolute;
      inset: auto 0 0;
      z-index: 2;
      padding-bottom: var(--app-home);
      background: var(--app-paper);
      box-shadow: var(--app-shadow-up);
      transition:
        transform 0.2s var(--app-ease),
        opacity 0.2s,
        visibility 0.2s;
    }
    :host(.away) {
      visibility: hidden;
      opacity: 0;
      transform: translateY(100%);
    }
    button {
      display: flex;
      gap: 16px;
      align-items: center;
      width: 100%;
      min-height: 57px;
      padding: 6px 16px;
      background: none;
      color: var(--app-ink);
      font: var(--app-type-body);
      text-align: start;
    }
    .all {
      border-top: 1px solid var(--app-line);
    }
    .all app-svg-icon {
      color: var(--app-red);
    }
  `,
  host: { 'data-mark': 'toast-above', '[class.away]': '!showDeleteButtons()' },
})
export class NotificationsDeleteButtonsComponent {
  readonly showDeleteButtons = input(false);

  readonly deleteSelected = output<void>();
  readonly deleteAll = output<void>();

  constructor() {
    // They come over the last rows: the second of two taps on such a row must delete nothing.
    effect(() => {
      if (this.showDeleteButtons()) somethingCame();
      else void readStep();
    });
  }
}
