import { Component } from '@angular/core';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';

/** The bank's emblem with its name, 177 by 60, in the text colour. */
@Component({
  selector: 'app-logo',
  imports: [SvgIconComponent],
  template: `<app-svg-icon icon="logo" />банк`,
  styles: `
    :host {
      --icon-size: 56px;
      display: flex;
      gap: 12px;
      align-items: center;
      width: 177px;
      height: 60px;
      padding: 0 0 4px 2px;
      font: 600 calc(36px / var(--app-letters)) / 1 var(--app-font);
      letter-spacing: -0.01em;
    }
  `,
  host: { role: 'img', 'aria-label': 'Банк' },
})
export class LogoComponent {}
