import { Component, input } from '@angular/core';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import type { MapItem } from '../map.types';
import { DistancePipe } from './distance.pipe';

@Component({
  selector: 'app-map-list-item',
  imports: [DistancePipe, SvgIconComponent],
  template: `
    <span class="name"
      >{{ item().objname }}<small>{{ item().addr }}</small></span
    >
    @if (distance(); as distance) {
      <span class="far"><app-svg-icon icon="pointer" />{{ distance | distance }}</span>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: 4px 12px;
      align-items: center;
      min-height: 40px;
      font: var(--app-type-body);
      text-align: start;
    }
    /* with large text the distance goes below */
    .name {
      flex: 1 1 calc(160 * var(--app-letter-px));
    }
    small {
      display: block;
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
    .far {
      --icon-size: 20px;

      display: flex;
      flex: none;
      gap: 4px;
      align-items: center;
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
  `,
})
export class MapListItemComponent {
  readonly item = input.required<MapItem>();
  /** The item's own, which each new position changes in place. */
  readonly distance = input<number>();
}
