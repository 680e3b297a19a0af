import { Directive, TemplateRef, ViewContainerRef, inject, input, inputBinding } from '@angular/core';
import { LongListComponent, type RowContext } from './long-list.component';

/**
 * For lists that may hold hundreds of rows, or days with their rows: each is drawn when it comes near the view, and let
 * go when it is far again. A row is a single element.
 *
 *     <app-day *appLong="let day of days(); key: dateOf; size: sizeOf" [day]="day" />
 *
 * `key` tells one row from another, also after the list was loaded anew. `size` is what a row will take of the list's
 * length, in px.
 */
@Directive({ selector: '[appLong]' })
export class LongListDirective<T> {
  readonly appLongOf = input.required<readonly T[]>();
  readonly appLongKey = input.required<(item: T) => unknown>();
  readonly appLongSize = input.required<(item: T) => number>();

  constructor() {
    const template = inject<TemplateRef<RowContext<T>>>(TemplateRef);
    inject(ViewContainerRef).createComponent(LongListComponent<T>, {
      bindings: [
        inputBinding('template', () => template),
        inputBinding('items', this.appLongOf),
        inputBinding('key', this.appLongKey),
        inputBinding('size', this.appLongSize),
      ],
    });
  }

  static ngTemplateContextGuard<T>(_list: LongListDirective<T>, _context: unknown): _context is RowContext<T> {
    return true;
  }
}
