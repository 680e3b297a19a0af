import { Component, computed, input, output } from '@angular/core';
import type { Operation, OperationsByDate } from '../operations.types';
import { OperationsItemComponent } from './operations-item.component';

/** One day of the history. */
@Component({
  selector: 'app-operations-day',
  imports: [OperationsItemComponent],
  template: `
    @if (title(); as title) {
      <h2>{{ title }}</h2>
    }
    @for (operation of day().operations; track operation.id) {
      <button type="button" (click)="opened.emit(operation)"><app-operations-item [operation]="operation" /></button>
    }
  `,
  styles: `
    :host {
      display: block;
      /* while the list scrolls, days out of sight are not painted */
      contain: content;
    }
    h2 {
      margin: 0;
      padding: 16px 16px 4px;
      color: var(--app-ink-2);
      font: var(--app-type-tab);
    }
    button {
      display: block;
      width: 100%;
      padding: 0;
      border: 0;
      background: none;
      color: inherit;
      text-align: start;
    }
    /* inside the row: a day cuts off what reaches beyond it */
    button:focus-visible {
      --app-focus: var(--app-focus-inset);
    }
    button:active {
      background: var(--app-mist);
    }
  `,
})
export class OperationsDayComponent {
  readonly day = input.required<OperationsByDate>();
  readonly opened = output<Operation>();

  protected readonly title = computed(() => {
    const { isToday, isYesterday, displayDate } = this.day().date;
    return isToday ? 'Сегодня' : isYesterday ? 'Вчера' : displayDate;
  });
}
