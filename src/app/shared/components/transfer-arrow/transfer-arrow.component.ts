import { Component } from '@angular/core';
import { SvgIconComponent } from '../svg-icon/svg-icon.component';

/** The arrow between two account pickers, overlapping both: the money goes from the upper to the lower one. */
@Component({
  selector: 'app-transfer-arrow',
  imports: [SvgIconComponent],
  template: `
    <app-svg-icon icon="transfer-arrow" svgClass="inherit-sizes" />
    <app-svg-icon class="head" icon="arrow-down" />
  `,
  styles: `
    :host {
      position: relative;
      z-index: 1;
      display: block;
      width: 164px;
      height: 76px;
      margin: -16px auto;
      pointer-events: none;
    }
    :host app-svg-icon {
      position: absolute;
      height: 80px;
    }
    :host .head {
      --icon-size: 18px;

      top: 26px;
      left: 73px;
      height: 18px;
      color: var(--app-green);
    }
  `,
})
export class TransferArrowComponent {}
