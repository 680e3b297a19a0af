import { booleanAttribute, Component, input } from '@angular/core';
import type { InfoListItem } from './info-list.types';

/** Captioned values: details of a document, requisites, conditions. */
@Component({ selector: 'app-info-list', template: `…` })
export class InfoListComponent {
  readonly info = input<readonly InfoListItem[]>([]);
  readonly closeBtn = input(false, { transform: booleanAttribute });
}
