import { Component, input, output } from '@angular/core';
import type { ProductType } from '@app/products/products.types';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';

/** A card that opens at a tap on its head. */
@Component({
  selector: 'app-accordion',
  imports: [SvgIconComponent],
  template: `
    <h2>
      <button type="button" [attr.aria-expanded]="show()" (click)="toggle.emit(!show())">
        {{ title() }}<app-svg-icon icon="caret-down" />
      </button>
    </h2>
    <div class="fold">
      <div class="content"><ng-content /></div>
    </div>
  `,
  styleUrls: ['./head.css', './accordion.component.css'],
  host: { '[class]': 'color()', '[class.open]': 'show()', '[attr.title]': 'null' },
})
export class AccordionComponent {
  readonly title = input.required<string>();
  readonly show = input(true);
  readonly color = input<ProductType>();

  /** What the customer wants it to be. */
  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly toggle = output<boolean>();
}
