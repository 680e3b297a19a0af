import { Component, input } from '@angular/core';
import { defaultOn } from '@app/shared/components/page/inputs';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';

/** The logo of the Faster Payments System on a grey band across the screen. */
@Component({
  selector: 'app-sbp-logo',
  imports: [SvgIconComponent],
  template: `<app-svg-icon icon="sbp" /><span>Система быстрых платежей</span>`,
  styles: `
    :host {
      --icon-size: 32px;

      display: flex;
      align-items: center;
      justify-content: center;
      gap: 12px;
      min-height: 52px;
      margin: 24px 0 8px;
      padding: 8px 16px;
      background: var(--app-mist);
      color: var(--app-ink);
      font: var(--app-type-tab);
    }
    :host(.no-top) {
      margin-top: 0;
    }
    :host(.no-bottom) {
      margin-bottom: 0;
    }
  `,
  host: { '[class.no-top]': 'noMarginTop()', '[class.no-bottom]': 'noMarginBottom()' },
})
export class SbpLogoComponent {
  readonly noMarginTop = input(false, { transform: defaultOn });
  readonly noMarginBottom = input(false, { transform: defaultOn });
}
