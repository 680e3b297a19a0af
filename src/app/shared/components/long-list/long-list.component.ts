import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, input, type TemplateRef } from '@angular/core';

export interface RowContext<T> {
  readonly $implicit: T;
}

/** In px: what lies that far down is drawn at once, so that a list never begins with a gap. */
const firstView = 1200;

/** The rows of `*appLong`. */
@Component({
  selector: 'app-long-list',
  imports: [NgTemplateOutlet],
  template: `
    @for (row of rows(); track key()(row.item)) {
      @if (row.top < firstView) {
        <ng-container [ngTemplateOutlet]="template()" [ngTemplateOutletContext]="{ $implicit: row.item }" />
      } @else {
        @defer (on viewport({ scrollMargin: '600px' })) {
          <ng-container [ngTemplateOutlet]="template()" [ngTemplateOutletContext]="{ $implicit: row.item }" />
        } @placeholder {
          <div class="to-come" [style.--size.px]="row.size"></div>
        }
      }
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    /* the placeholder of a row: its size is the width in a horizontal list, the height in a vertical one */
    .to-come {
      flex: none;
      width: min(100%, var(--size));
      height: var(--size);
    }
  `,
})
export class LongListComponent<T> {
  readonly template = input.required<TemplateRef<RowContext<T>>>();
  readonly items = input.required<readonly T[]>();
  readonly key = input.required<(item: T) => unknown>();
  readonly size = input.required<(item: T) => number>();

  protected readonly firstView = firstView;
  protected readonly rows = computed(() => {
    let below = 0;
    return this.items().map((item) => {
      const size = this.size()(item);
      const top = below;
      below += size;
      return { item, size, top };
    });
  });
}
