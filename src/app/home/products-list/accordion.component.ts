import { Component, input, output, signal } from '@angular/core';
import type { ProductType } from '@app/accounts/products.types';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';

/** A card that opens at a tap on its head. */
@Component({
  selector: 'app-accordion',
  imports: [SvgIconComponent],
  template: `
    <h2>
      <button
        type="button"
        [attr.aria-expanded]="show()"
        (pointerdown)="isTouched.set(true)"
        (click)="accordionToggle()"
      >
        {{ title() }}<app-svg-icon icon="caret-down" />
      </button>
    </h2>
    <div class="fold">
      <div class="content"><ng-content /></div>
    </div>
  `,
  styleUrls: ['./head.css', './accordion.component.css'],
  host: { '[class]': 'color()', '[class.open]': 'show()', '[class.moves]': 'isTouched()', '[attr.title]': 'null' },
})
export class AccordionComponent {
  readonly title = input.required<string>();
  readonly show = input(true);
  readonly color = input<ProductType>();

  /** The state that the customer asks for: true is open. */
  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly toggle = output<boolean>();

  /**
   * The customer has put his finger on the head, or has pressed it otherwise. Before that nothing moves: a card remembered
   * as open is open when the page comes in.
   */
  readonly isTouched = signal(false);

  protected accordionToggle(): void {
    this.isTouched.set(true);
    this.toggle.emit(!this.show());
  }
}
