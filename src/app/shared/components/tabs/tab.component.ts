import { booleanAttribute, Component, input, signal } from '@angular/core';

/** One panel of `app-tabs`. */
@Component({
  selector: 'app-tab',
  template: `<ng-content />`,
  styles: `
    :host {
      display: block;
    }
    :host(:not(.active)) {
      display: none;
    }
  `,
  host: { role: 'tabpanel', '[attr.aria-label]': 'label()', '[attr.hidden]': 'null', '[class.active]': 'active()' },
})
export class SectionTabComponent {
  readonly label = input('');
  /** Without a tab in the strip. The panel itself shows all the same while it is the active one. */
  readonly hidden = input(false, { transform: booleanAttribute });
  readonly active = signal(false);
}
