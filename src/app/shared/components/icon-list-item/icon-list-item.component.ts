import { booleanAttribute, Component, input } from '@angular/core';

/** A row of a menu or a settings list. The screen around it listens for the tap on the element. */
@Component({ selector: 'app-icon-list-item', template: `{{ title() }}<ng-content />` })
export class IconListItemComponent {
  readonly icon = input<string>();
  readonly image = input<string | null>();
  readonly title = input<string>();
  readonly subtitle = input<string | null>();
  readonly tip = input<string | null>();
  /** What the row stands for. */
  readonly type = input<string>();
  readonly truncate = input(false, { transform: booleanAttribute });
  readonly checkbox = input(false, { transform: booleanAttribute });
  readonly checkboxChecked = input(false, { transform: booleanAttribute });
  readonly checkboxDisabled = input(false, { transform: booleanAttribute });
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly isAlwaysClickable = input(false, { transform: booleanAttribute });
}
