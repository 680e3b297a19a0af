/*
 * Gives an icon one text for two uses, as its tooltip and, translated, as its aria-label. The
 * tabindex lets the keyboard reach it, and an invisible ::after widens the tap area around its
 * centre: with a target of 44px and an icon of 24px the inset is 12 - 22 = -10px.
 */
import { Component, input } from '@angular/core';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { TooltipDirective } from './tooltip.directive';
import { TranslatePipe } from './translate';

/** The question mark of a field with its tooltip, for pointer, finger, keyboard and screen reader. */
@Component({
  selector: 'app-help-icon',
  imports: [SvgIconComponent, TooltipDirective, TranslatePipe],
  template: `
    <app-svg-icon
      appTooltip
      icon="questionmark"
      role="img"
      tabindex="0"
      [text]="text()"
      [attr.aria-label]="text() | translate"
    />
  `,
  styles: `
    :host {
      display: inline-flex;
      flex: none;
      color: var(--app-ink-2);
    }
    app-svg-icon {
      position: relative;
      border-radius: 50%;
      cursor: help;
    }
    app-svg-icon::after {
      content: '';
      position: absolute;
      inset: calc(50% - var(--app-target) / 2);
    }
  `,
})
export class HelpIconComponent {
  /**
   * Required, as the icon would otherwise have neither tooltip nor name.
   */
  readonly text = input.required<string>();
}
