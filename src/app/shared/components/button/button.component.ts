import { booleanAttribute, Component, computed, effect, ElementRef, inject, input, output } from '@angular/core';
import { IonRippleEffect } from '@ionic/angular/ion-ripple-effect';
import { AtWork } from '@app/core/loader/at-work';
import { readStep } from '@app/core/navigation/headings';
import { LoaderComponent } from '../loader/loader.component';

export type ButtonType = 'primary' | 'primary-outline' | 'white' | 'tinted';

/** The button of the app. Its content is the caption. After a tap it shows a spinner until the work has ended. */
@Component({
  selector: 'app-button',
  imports: [IonRippleEffect, LoaderComponent],
  template: `
    <button
      type="button"
      class="ion-activatable"
      [class]="type()"
      [disabled]="disabled()"
      [attr.aria-busy]="busy() || null"
      (click)="buttonClicked.emit()"
    >
      <span><ng-content /></span>
      @if (busy()) {
        <app-loader aria-hidden="true" [darkmode]="type() === 'primary' || undefined" />
      }
      <ion-ripple-effect />
    </button>
  `,
  styleUrl: './button.component.css',
  host: {
    'data-mark': 'button',
    '[class.disabled]': 'disabled()',
    '[class.shadow]': 'shadow()',
    '[class.margin]': 'margin()',
    '[class.padding]': 'padding()',
    '[class.only-top]': 'onlyTopPadding()',
    '[class.no-bottom]': 'noBottomMode()',
  },
})
export class ButtonComponent {
  readonly #atWork = inject(AtWork);
  readonly #host = inject<ElementRef<Element>>(ElementRef).nativeElement;

  /** "tinted" is the lower button that repeats in cards and lists. */
  readonly type = input<ButtonType>('primary');
  readonly disabled = input(false, { transform: booleanAttribute });
  /** The page itself says that the button works. */
  readonly loading = input(false, { transform: booleanAttribute });
  readonly shadow = input(false, { transform: booleanAttribute });
  readonly margin = input(false, { transform: booleanAttribute });
  readonly padding = input(false, { transform: booleanAttribute });
  readonly onlyTopPadding = input(false, { transform: booleanAttribute });
  readonly noBottomMode = input(false, { transform: booleanAttribute });

  readonly buttonClicked = output<void>();

  protected readonly busy = computed(() => this.loading() || this.#atWork.button() === this.#host);

  constructor() {
    // A button that can't be pressed any more loses the focus, or can't get it back from a window. Where nothing has the
    // focus, a screen reader may be telling something else, which the heading would cut short.
    effect(() => {
      if (this.disabled() && document.activeElement !== document.body) void readStep(this.#host);
    });
  }
}
