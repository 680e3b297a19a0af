import {
  afterNextRender,
  booleanAttribute,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { watchDrags } from '../drag';
import { presence } from '../page/inputs';
import { Sheet } from './sheet';

/** Bottom sheet for short content. The dialog around it closes its window on `close`. */
@Component({
  selector: 'app-modal',
  template: `
    <button class="beside" type="button" aria-label="Закрыть" (click)="sheet.slideOut()"></button>
    <section
      #panel
      class="sheet"
      [class.low]="noHeightAdjust()"
      [class.full]="fullpage()"
      [class.alert]="alert()"
      [style.transform]="sheet.transform()"
    >
      <div class="content"><ng-content /></div>
    </section>
  `,
  styleUrls: ['./sheet.css', './modal.component.css'],
  host: { '[class.centred]': 'containerFlex()' },
})
export class ModalComponent {
  /** Class names or selectors of elements on which a drag does not move the sheet. */
  readonly disabledClasses = input<readonly string[]>();
  /** As high as its content, without the minimum of half the screen. */
  readonly noHeightAdjust = input(false, { transform: presence });
  /** A card with margins in place of a sheet. */
  readonly alert = input(false, { transform: booleanAttribute });
  /** Puts the card into the middle of the screen. */
  readonly containerFlex = input(false, { transform: booleanAttribute });
  readonly fullpage = input(false, { transform: booleanAttribute });

  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly close = output<void>();

  protected readonly panel = viewChild.required<ElementRef<HTMLElement>>('panel');
  protected readonly sheet = new Sheet(
    () => this.panel().nativeElement.offsetHeight,
    () => this.close.emit(),
  );

  constructor() {
    const destroyed = inject(DestroyRef);
    afterNextRender(() => {
      const stop = watchDrags(this.panel().nativeElement, {
        axis: 'y',
        claim: (distance, target) => !this.#excluded(target) && !this.#scrolls(distance, target),
        move: (distance) => this.sheet.push(distance),
        end: () => this.sheet.release(),
      });
      destroyed.onDestroy(stop);
    });
  }

  #excluded(target: Element): boolean {
    return !!this.disabledClasses()?.some((entry) => target.classList.contains(entry) || target.closest(entry));
  }

  /** Content higher than the screen scrolls first, and so does a list inside. */
  #scrolls(distance: number, target: Element): boolean {
    const panel = this.panel().nativeElement;
    for (let at: Element | null = target; at && panel.contains(at); at = at.parentElement) {
      const free = at.scrollHeight - at.clientHeight;
      if (free > 0 && /auto|scroll/.test(getComputedStyle(at).overflowY) && (distance < 0 || at.scrollTop > 0))
        return true;
    }
    return false;
  }
}
