import { booleanAttribute, Component, input, output } from '@angular/core';
import { presence } from '../page/inputs';

/** Bottom sheet for short content. The dialog around it closes its window on `close`. */
@Component({ selector: 'app-modal', template: `<ng-content />` })
export class ModalComponent {
  /** Class names or selectors of elements on which a drag does not move the sheet. */
  readonly disabledClasses = input<readonly string[]>();
  /** As high as its content, without the minimum of half the screen. */
  readonly noHeightAdjust = input(false, { transform: presence });
  /** A card with air around it instead of a sheet. */
  readonly alert = input(false, { transform: booleanAttribute });
  readonly containerFlex = input(false, { transform: booleanAttribute });
  readonly fullpage = input(false, { transform: booleanAttribute });

  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly close = output<void>();
}
