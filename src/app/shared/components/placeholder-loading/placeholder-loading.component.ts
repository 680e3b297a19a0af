import { Component, input } from '@angular/core';

export type PlaceholderField = 'slider' | 'arrow' | 'input' | (string & {});

/** Grey shapes in place of a form that is on its way. */
@Component({ selector: 'app-placeholder-loading', template: `` })
export class PlaceholderLoadingComponent {
  readonly fields = input<readonly PlaceholderField[]>([]);
}
