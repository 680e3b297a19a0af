import { booleanAttribute, Component, input, signal } from '@angular/core';

/** One panel of `app-tabs`. */
@Component({
  selector: 'app-tab',
  template: `<ng-content />`,
  host: { '[class.active]': 'active()', '[hidden]': '!active()' },
})
export class SectionTabComponent {
  readonly label = input('');
  readonly hidden = input(false, { transform: booleanAttribute });
  readonly active = signal(false);
}
