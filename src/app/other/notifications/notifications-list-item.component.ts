import { Component, input, output } from '@angular/core';
import type { PushHistoryItem } from '@app/core/push/push.types';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';

@Component({
  selector: 'app-notifications-list-item',
  imports: [SvgIconComponent],
  template: `
    <button type="button" [attr.aria-pressed]="selected()" (click)="chosen.emit()">
      <span class="head">
        <b>{{ push().caption }}</b>
        <app-svg-icon icon="success" />
        <time>{{ push().formattedTime }}</time>
      </span>
      {{ push().description }}
    </button>
  `,
  styles: `
    button {
      display: block;
      width: 100%;
      padding: 12px 16px;
      border-bottom: 1px solid var(--app-line);
      background: none;
      color: var(--app-ink);
      font: var(--app-type-note);
      text-align: start;
      overflow-wrap: anywhere;
    }
    [aria-pressed='true'] {
      background: var(--app-green-tint);
    }
    .head {
      --icon-size: 16px;

      display: flex;
      gap: 4px;
      align-items: center;
      margin-bottom: 4px;
      color: var(--app-ink-2);
    }
    b {
      flex: 1;
      overflow: hidden;
      color: var(--app-ink);
      font: var(--app-type-body);
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    app-svg-icon {
      color: var(--app-green);
    }
  `,
})
export class NotificationsListItemComponent {
  readonly push = input.required<PushHistoryItem>();
  readonly selected = input(false);

  readonly chosen = output<void>();
}
