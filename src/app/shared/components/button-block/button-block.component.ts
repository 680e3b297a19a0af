import { booleanAttribute, Component, effect, ElementRef, inject, input, output } from '@angular/core';
import { somethingCame } from '@app/core/navigation/deaf-place';
import { readStep } from '@app/core/navigation/headings';
import { ButtonComponent, type ButtonType } from '../button/button.component';

/**
 * The body of a form screen: content that scrolls above a footer with one or two buttons. What is marked
 * `bottomContent` stands in the footer above the buttons.
 */
@Component({
  selector: 'app-button-block',
  imports: [ButtonComponent],
  templateUrl: './button-block.component.html',
  styleUrl: './button-block.component.css',
})
export class ButtonBlockComponent {
  readonly buttonText = input('');
  readonly buttonType = input<ButtonType>('primary');
  readonly buttonDisabled = input(false, { transform: booleanAttribute });
  readonly buttonShadow = input(true, { transform: booleanAttribute });
  readonly buttonDisplay = input(true, { transform: booleanAttribute });
  readonly button2Text = input('');
  readonly button2Type = input<ButtonType>('primary');
  readonly button2Disabled = input(false, { transform: booleanAttribute });
  readonly button2Shadow = input(true, { transform: booleanAttribute });
  readonly button2Display = input(false, { transform: booleanAttribute });
  /** Changes only the captions: the buttons still report taps. */
  readonly buttonLoading = input(false, { transform: booleanAttribute });
  readonly height100 = input(false, { transform: booleanAttribute });
  readonly noScroll = input(false, { transform: booleanAttribute });
  readonly footerShadow = input(false, { transform: booleanAttribute });

  readonly buttonClicked = output<void>();
  readonly button2Clicked = output<void>();

  constructor() {
    const host = inject<ElementRef<Element>>(ElementRef).nativeElement;
    // The next step of a screen has its button where the last one had.
    effect(() => {
      this.buttonText();
      this.button2Text();
      somethingCame();
      void readStep(host);
    });
  }
}
