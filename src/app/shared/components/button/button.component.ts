import { booleanAttribute, Component, input, output } from '@angular/core';
import { IonRippleEffect } from '@ionic/angular/ion-ripple-effect';

export type ButtonType = 'primary' | 'primary-outline' | 'white' | 'tinted';

/** The button of the app. Its content is the caption. */
@Component({
  selector: 'app-button',
  imports: [IonRippleEffect],
  template: `
    <button
      type="button"
      class="ion-activatable"
      [class]="type()"
      [disabled]="disabled()"
      (click)="buttonClicked.emit()"
    >
      <ng-content />
      <ion-ripple-effect />
    </button>
  `,
  styleUrl: './button.component.css',
  host: {
    '[class.disabled]': 'disabled()',
    '[class.shadow]': 'shadow()',
    '[class.margin]': 'margin()',
    '[class.padding]': 'padding()',
    '[class.only-top]': 'onlyTopPadding()',
    '[class.no-bottom]': 'noBottomMode()',
  },
})
export class ButtonComponent {
  /** "tinted" is the lower button that repeats in cards and lists. */
  readonly type = input<ButtonType>('primary');
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly shadow = input(false, { transform: booleanAttribute });
  readonly margin = input(false, { transform: booleanAttribute });
  readonly padding = input(false, { transform: booleanAttribute });
  readonly onlyTopPadding = input(false, { transform: booleanAttribute });
  readonly noBottomMode = input(false, { transform: booleanAttribute });

  readonly buttonClicked = output<void>();
}
