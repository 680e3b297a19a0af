/*
 * Opens a box for an icon and destroys it when the pointer or the focus leaves. The directive owns
 * at most one box at a time and gives it the text as a live binding and the icon as its anchor.
 * After its first render the box shows itself as a popover, measures itself and the anchor once,
 * and writes its own position.
 */
import {
  afterNextRender,
  Component,
  type ComponentRef,
  Directive,
  ElementRef,
  inject,
  input,
  inputBinding,
  ViewContainerRef,
} from '@angular/core';
import { TranslatePipe } from './translate';

/**
 * Pixels between box and anchor, and the least distance to the left and right screen edges. The
 * 16px in the box's `max-width` are two of these.
 */
const gap = 8;

/** A box under its anchor, in front of everything and within the screen. */
@Component({
  selector: 'app-tooltip',
  imports: [TranslatePipe],
  template: `{{ text() | translate }}`,
  styles: `
    :host {
      inset: 0 auto auto 0;
      box-sizing: border-box;
      width: max-content;
      max-width: min(280px, 100vw - 16px);
      margin: 0;
      padding: 7px 12px;
      border: 0;
      border-radius: var(--app-radius-s);
      background: var(--app-ink);
      box-shadow: var(--app-shadow-float);
      color: #fff;
      font: var(--app-type-note);
      overflow-wrap: anywhere;
      white-space: normal;
      pointer-events: none;
    }
  `,
  host: { popover: 'manual', role: 'tooltip' },
})
export class TooltipComponent {
  readonly text = input.required<string>();
  readonly anchor = input.required<Element>();

  constructor() {
    const box = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => {
      // Comes before measuring: a popover that isn't shown has no size, and `offsetWidth` would be
      // 0.
      box.showPopover?.();
      const { left, width, top, bottom } = this.anchor().getBoundingClientRect();
      const { offsetWidth, offsetHeight } = box;
      // An anchor at 100, 20 wide, and a box 80 wide give 100 - 30 = 70.
      const centred = left + (width - offsetWidth) / 2;
      const fitsBelow = bottom + gap + offsetHeight <= innerHeight;
      // On a screen 360 wide, a box of 200 centred at 250 moves back to 152. The outer bound wins,
      // so the left edge stays visible.
      box.style.left = `${Math.max(gap, Math.min(centred, innerWidth - gap - offsetWidth))}px`;
      box.style.top = `${fitsBelow ? bottom + gap : Math.max(0, top - gap - offsetHeight)}px`;
    });
  }
}

/** Explains an icon while the pointer or the focus is on it. On anything but an icon it stays closed. */
@Directive({
  selector: '[appTooltip]',
  host: {
    '(mouseenter)': 'show($event)',
    '(focus)': 'show($event)',
    '(mouseleave)': 'hide()',
    '(blur)': 'hide()',
    '(keydown.escape)': 'hide()',
    // The box wouldn't move with the page.
    '(document:touchmove)': 'hide()',
  },
})
export class TooltipDirective {
  readonly text = input('');

  readonly #place = inject(ViewContainerRef);
  #box: ComponentRef<TooltipComponent> | undefined;

  show({ target }: Event): void {
    // Pointer and focus can both arrive while the box is open; the second changes nothing.
    if (this.#box || !(target instanceof Element && target.matches('app-svg-icon'))) return;
    this.#box = this.#place.createComponent(TooltipComponent, {
      bindings: [inputBinding('text', this.text), inputBinding('anchor', () => target)],
    });
  }

  hide(): void {
    this.#box?.destroy();
    // Lets the next `show` create a box again. Calling `hide` without a box does nothing.
    this.#box = undefined;
  }
}
