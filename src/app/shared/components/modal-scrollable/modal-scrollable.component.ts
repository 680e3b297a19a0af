import { Component, type ElementRef, output, signal, viewChild } from '@angular/core';
import { Sheet } from '../modal/sheet';

/** Bottom sheet for long content that scrolls inside. The dialog around it closes its window on `close`. */
@Component({
  selector: 'app-modal-scrollable',
  template: `
    <button class="beside" type="button" aria-label="Закрыть" (click)="close.emit()"></button>
    <section
      #panel
      class="sheet"
      [style.transform]="sheet.transform()"
      (touchstart)="start($event)"
      (touchmove)="move($event)"
      (touchend)="end($event)"
      (touchcancel)="end($event)"
    >
      <div #body class="body" [style.overflow-y]="frozen() ? 'hidden' : 'auto'">
        <div class="content"><ng-content /></div>
      </div>
    </section>
  `,
  styleUrls: ['../modal/sheet.css', './modal-scrollable.component.css'],
})
export class ModalScrollableComponent {
  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly close = output<void>();

  protected readonly panel = viewChild.required<ElementRef<HTMLElement>>('panel');
  protected readonly body = viewChild.required<ElementRef<HTMLElement>>('body');
  protected readonly sheet = new Sheet(
    () => this.panel().nativeElement.offsetHeight,
    () => this.close.emit(),
  );
  protected readonly frozen = signal(false);

  /** Where the finger came down; nothing while it is off the sheet. */
  #startY: number | undefined;
  /** The body's scroll position after the last touch: a drag first scrolls that far back, then moves the sheet. */
  #scrolled = 0;

  protected start(event: TouchEvent): void {
    if (this.sheet.moving) cancel(event);
    else this.#startY = event.changedTouches[0]?.clientY;
  }

  protected move(event: TouchEvent): void {
    const touch = event.changedTouches[0];
    if (this.sheet.moving || this.#startY === undefined || !touch) return cancel(event);
    const distance = touch.clientY - this.#startY;
    const drags = distance > 0 && this.body().nativeElement.scrollTop <= 0;
    this.frozen.set(drags);
    this.sheet.push(drags ? distance - this.#scrolled : 0);
    if (!drags) return;
    event.stopPropagation();
    cancel(event);
  }

  protected end(event: TouchEvent): void {
    if (this.sheet.moving || this.#startY === undefined) return cancel(event);
    this.#startY = undefined;
    this.frozen.set(false);
    this.#scrolled = this.body().nativeElement.scrollTop;
    this.sheet.release();
  }
}

const cancel = (event: Event): void => {
  if (event.cancelable) event.preventDefault();
};
