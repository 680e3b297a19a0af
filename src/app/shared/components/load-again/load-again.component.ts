import { booleanAttribute, Component, DestroyRef, ElementRef, inject, input, output } from '@angular/core';
import { readStep } from '@app/core/navigation/headings';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { NothingHereComponent } from '../nothing-here/nothing-here.component';

/** Stands where a screen has nothing to show because the bank did not answer. */
@Component({
  selector: 'app-load-again',
  imports: [ButtonComponent, NothingHereComponent],
  template: `
    <app-nothing-here failed icon="cloud" [small]="small()">
      Не удалось загрузить данные
      <app-button noBottomMode type="tinted" (buttonClicked)="ask()">Повторить</app-button>
    </app-nothing-here>
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class LoadAgainComponent {
  /** Within a card or a sheet, which has no room for the picture. */
  readonly small = input(false, { transform: booleanAttribute });
  readonly again = output<void>();

  readonly #host = inject<ElementRef<Element>>(ElementRef).nativeElement;

  constructor() {
    // It goes when it is tapped, and would take the focus along.
    inject(DestroyRef).onDestroy(() => void readStep());
  }

  protected ask(): void {
    // From a card the page's heading is far: keys go on from that of the card.
    this.#host.closest('app-short-content-block')?.querySelector('button')?.focus({ preventScroll: true });
    this.again.emit();
  }
}
