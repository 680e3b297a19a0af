import { afterRenderEffect, Component, computed, ElementRef, inject, input, output, untracked } from '@angular/core';
import { presence } from '../page/inputs';
import { SvgIconComponent } from '../svg-icon/svg-icon.component';
import { CardHeights } from './card-heights';

/** A card of the tab's home: a heading that leads on, and a glance at what lies behind it. */
@Component({
  selector: 'app-short-content-block',
  imports: [SvgIconComponent],
  template: `
    @if (title(); as title) {
      <button type="button" class="head" (click)="click()">
        <span>{{ title }}</span>
        @if (counter(); as count) {
          <span class="badge">{{ count > 9 ? '9+' : count }}</span>
        }
        <app-svg-icon icon="arrow" />
      </button>
    } @else if (isCenterArrow()) {
      <app-svg-icon class="centred" icon="arrow" />
    }
    <div class="content" [hidden]="hideContent()"><ng-content /></div>
  `,
  styleUrl: './short-content-block.component.css',
  host: {
    '[attr.title]': 'null',
    '[hidden]': '!(offered() ?? height() !== 0)',
    '[class.late]': 'late()',
    '[style.min-height.px]': 'late() ? height() : null',
  },
})
export class ShortContentBlockComponent {
  readonly #element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  readonly #heights = inject(CardHeights);

  readonly title = input('');
  /** What the phone remembers the card by, where it has no title. */
  readonly name = input('');
  readonly counter = input(0);
  readonly isCenterArrow = input(false, { transform: presence });
  readonly hideContent = input(false);
  /** The content is still to come: the card takes the room it had last, so that nothing below it moves then. */
  readonly late = input(false);
  /** Whether the bank has what the card shows. Until that is known, the card is there if it was last. */
  readonly offered = input<boolean | undefined>(true);

  readonly clickHeader = output<string>();

  readonly #card = computed(() => this.name() || this.title());
  protected readonly height = computed(() => this.#heights.of(this.#card()));

  constructor() {
    afterRenderEffect({
      read: () => {
        const [card, late, offered] = [this.#card(), this.late(), this.offered()];
        const height = this.#element.offsetHeight;
        // On a page that is covered nothing has a height.
        if (offered === false || (offered && !late && height)) untracked(() => this.#heights.keep(card, height));
      },
    });
  }

  protected click(): void {
    this.clickHeader.emit('');
  }
}
