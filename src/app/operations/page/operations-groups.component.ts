import { Component, computed, input, output } from '@angular/core';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { AmountPipe } from '@app/shared/pipes/amount.pipe';
import { NounCasePipe } from '@app/shared/pipes/noun-case.pipe';
import type { OperationGroup } from '../operations.types';
import { largestFirst } from './largest-first';

/** The slices of the chart as rows. */
@Component({
  selector: 'app-operations-groups',
  imports: [AmountComponent, AmountPipe, NounCasePipe, SvgIconComponent],
  template: `
    @for (group of operationGroups(); track group.id) {
      <button type="button" class="row" (click)="selected.emit(group.id)">
        @if (group.image) {
          <img [src]="group.image" alt="" />
        } @else {
          <span class="dot" [style.background]="group.color"><app-svg-icon [icon]="group.icon" /></span>
        }
        <span class="name">{{ group.name }}</span>
        <app-amount class="app-num" [value]="group.amount" currency="RUB" />
        <span class="note">{{ group.count }} {{ 'операции' | nounCase: group.count }}</span>
        <span class="note share">{{ group.percent | amount }}%</span>
        <span class="line"><span [style.width.%]="group.percent" [style.background]="group.color"></span></span>
      </button>
    }
    @if (showReturnOthers()) {
      <button type="button" class="less" aria-label="Свернуть" (click)="selected.emit('others')">
        <app-svg-icon icon="arrow" />
      </button>
    }
  `,
  styleUrl: './operations-groups.component.css',
})
export class OperationsGroupsComponent {
  readonly groups = input<readonly OperationGroup[]>([]);
  /** All groups are shown: there is a way back to the few. */
  readonly showReturnOthers = input(false);

  /** The id of a row, or "others" for the way back. */
  readonly selected = output<string>();

  protected readonly operationGroups = computed(() => recalcPercents(largestFirst(this.groups())));
}

/** Rounded shares may miss 100 by a little: the last row makes up for it. */
function recalcPercents(groups: readonly OperationGroup[]): readonly OperationGroup[] {
  const before = groups.slice(0, -1).reduce((sum, { percent }) => sum + Math.round(percent * 100), 0);
  return groups.length > 1
    ? groups.with(-1, { ...groups.at(-1)!, percent: Math.max(0, 10_000 - before) / 100 })
    : groups;
}
