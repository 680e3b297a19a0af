import { Component, input, linkedSignal, output, signal } from '@angular/core';
import type { ProductType } from '@app/accounts/products.types';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';

/** A card that opens at a tap on its head. */
@Component({
  selector: 'app-accordion',
  imports: [SvgIconComponent],
  template: `
    <h2>
      <button type="button" [attr.aria-expanded]="show()" (pointerdown)="isDrawn.set(true)" (click)="accordionToggle()">
        {{ title() }}<app-svg-icon icon="caret-down" />
      </button>
    </h2>
    <div class="fold">
      <div class="content"><ng-content /></div>
    </div>
  `,
  styleUrls: ['./head.css', './accordion.component.css'],
  host: { '[class]': 'color()', '[class.open]': 'show()', '[class.moves]': 'moves()', '[attr.title]': 'null' },
})
export class AccordionComponent {
  readonly title = input.required<string>();
  readonly show = input(true);
  readonly color = input<ProductType>();
  /** What it holds is drawn although it is closed. */
  readonly ahead = input(false);

  /** The state that the customer asks for: true is open. */
  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly toggle = output<boolean>();

  /**
   * Whether what it holds has to be there, which then stays. That begins with the touch that will open the card, before
   * the finger is lifted.
   */
  readonly isDrawn = linkedSignal<boolean, boolean>({
    source: () => this.show() || this.ahead(),
    computation: (isDue, before) => isDue || !!before?.value,
  });

  /** No animation before the first tap: a card remembered as open is open when the page comes in. */
  protected readonly moves = signal(false);

  protected accordionToggle(): void {
    this.moves.set(true);
    this.toggle.emit(!this.show());
  }
}
