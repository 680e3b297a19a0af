import { Component, inject, input } from '@angular/core';
import { IconSpriteService } from './icon-sprite.service';

/**
 * One symbol of the icon sprite, 24 px unless told otherwise, in the text colour. The size comes from a class
 * ("icon-24", "inherit-sizes", "w-inherit", "h-inherit") or from `--icon-size` on the element.
 */
@Component({
  selector: 'app-svg-icon',
  template: `
    <svg [class]="svgClass()" [attr.fill]="fill()" aria-hidden="true" focusable="false">
      <use [attr.href]="icon() ? '#icon-' + icon() : null" />
    </svg>
  `,
  styles: `
    :host {
      display: inline-block;
      flex: none;
      align-self: center;
      font-size: 0;
    }
    svg {
      display: block;
      width: var(--icon-size, 24px);
      height: var(--icon-size, 24px);
      overflow: visible;
    }
    svg:not([fill]) {
      fill: currentColor;
    }
    .icon-24 {
      width: 24px;
      height: 24px;
    }
    :host(.inherit-sizes),
    :host:has(.inherit-sizes),
    :host:has(.w-inherit) {
      width: 100%;
    }
    :host(.inherit-sizes),
    :host:has(.inherit-sizes),
    :host:has(.h-inherit) {
      height: 100%;
    }
    :host(.inherit-sizes) svg,
    .inherit-sizes,
    .w-inherit {
      width: 100%;
    }
    :host(.inherit-sizes) svg,
    .inherit-sizes,
    .h-inherit {
      height: 100%;
    }
  `,
})
export class SvgIconComponent {
  readonly icon = input<string>();
  readonly svgClass = input<string>('');
  readonly fill = input<string>();

  constructor() {
    void inject(IconSpriteService).place();
  }
}
