import { Component, output } from '@angular/core';

/** Bottom sheet for long content that scrolls inside. The dialog around it closes its window on `close`. */
@Component({ selector: 'app-modal-scrollable', template: `<ng-content />` })
export class ModalScrollableComponent {
  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly close = output<void>();
}
