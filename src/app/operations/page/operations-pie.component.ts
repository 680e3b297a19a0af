import { Component, computed, input, output } from '@angular/core';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import type { ActiveGroup, OperationGroup } from '../operations.types';
import { largestFirst } from './largest-first';

/** The ring of the spending chart, and the slice that the customer has opened. */
@Component({
  selector: 'app-operations-pie',
  imports: [AmountComponent, SvgIconComponent],
  template: `
    <div class="ring">
      <svg viewBox="0 0 110 110" role="img" aria-label="Доли групп">
        @for (slice of slices(); track slice.id) {
          <circle
            cx="55"
            cy="55"
            r="47.5"
            pathLength="100"
            transform="rotate(-90 55 55)"
            [attr.data-id]="slice.id"
            [attr.stroke]="slice.color"
            [attr.stroke-dasharray]="slice.length + ' 100'"
            [attr.stroke-dashoffset]="-slice.start"
          />
        }
      </svg>
      @if (active(); as group) {
        @if (group.image) {
          <img [src]="group.image" [alt]="group.name" />
        } @else {
          <span class="badge" [style.background]="group.color" [style.box-shadow]="'0 0 15px ' + group.color">
            <app-svg-icon [icon]="group.icon" />
          </span>
        }
      }
    </div>
    @if (active(); as group) {
      <div class="about" role="status">
        <h2>{{ group.name }}</h2>
        <app-amount [value]="group.amount" currency="RUB" />
      </div>
      <button type="button" aria-label="Назад" (click)="return.emit()"><app-svg-icon icon="close" /></button>
    }
  `,
  styleUrl: './operations-pie.component.css',
  // For keyboards and screen readers the rows below offer the same choice.
  host: { '(click)': 'onChartClick($event)' },
})
export class OperationsPieComponent {
  readonly groups = input<readonly OperationGroup[]>([]);
  readonly active = input<ActiveGroup>();

  /** The id of a slice. */
  readonly selected = output<string>();
  /** One level up. */
  readonly return = output<void>();

  /** Clockwise from the top: the rest, then from the smallest to the largest. */
  protected readonly slices = computed(() => {
    const groups = largestFirst(this.groups()).reverse();
    const total = groups.reduce((sum, { amount }) => sum + amount, 0);
    const gap = groups.length > 1 ? 0.5 : 0;
    let end = 0;
    return groups.map(({ id, color, amount }) => {
      const [start, share] = [end, (amount / total) * 100];
      end += share;
      return { id, color: color || '#5587a2', start, length: Math.max(share - gap, 0.2) };
    });
  });

  protected onChartClick({ target }: Event): void {
    const id = (target as Element).getAttribute('data-id');
    if (id !== null) this.selected.emit(id);
  }
}
