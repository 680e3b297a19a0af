import { Component, input, output } from '@angular/core';
import { presence } from '../page/inputs';
import { SvgIconComponent } from '../svg-icon/svg-icon.component';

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
    '[hidden]': '!offered()',
    '[class.late]': 'late()',
  },
})
export class ShortContentBlockComponent {
  readonly title = input('');
  readonly counter = input(0);
  readonly isCenterArrow = input(false, { transform: presence });
  readonly hideContent = input(false);
  /** The content is still to come: the card takes its usual room, so that nothing below it moves then. */
  readonly late = input(false);
  /** Whether the bank has what the card shows. */
  readonly offered = input(true);

  readonly clickHeader = output<string>();

  protected click(): void {
    this.clickHeader.emit('');
  }
}
