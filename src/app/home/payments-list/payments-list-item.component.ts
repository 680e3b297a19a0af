import { Component, computed, input } from '@angular/core';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { TruncateWordsPipe } from '@app/shared/pipes/truncate-words.pipe';
import type { PaymentsListItem } from './payments-list.types';

/** What a tile of the catalogue shows. The catalogue makes it a button. */
@Component({
  selector: 'app-payments-list-item',
  imports: [SvgIconComponent, TruncateWordsPipe],
  template: `
    <span class="disc">
      @if (item().image; as image) {
        <img [src]="image" alt="" />
      } @else {
        <app-svg-icon [icon]="item().icon" />
      }
      @if (item().link === 'sbp') {
        <app-svg-icon class="sbp" icon="sbp" />
      }
    </span>
    <span class="name">{{ name() | truncateWords: 30 }}</span>
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      flex-direction: column;
      gap: 8px;
      justify-content: space-between;
    }
    .disc {
      position: relative;
      display: grid;
      flex: none;
      place-items: center;
      width: 40px;
      height: 40px;
      border-radius: 50%;
      background: var(--app-green-tint);
      color: var(--app-green-text);
    }
    img {
      width: 24px;
      height: 24px;
      object-fit: contain;
    }
    .sbp {
      --icon-size: 14px;

      position: absolute;
      right: -3px;
      bottom: -3px;
      padding: 2px;
      border-radius: 50%;
      background: var(--app-paper);
    }
    .name {
      overflow-wrap: break-word;
      text-wrap: balance;
    }
  `,
})
export class PaymentsListItemComponent {
  readonly item = input.required<PaymentsListItem>();

  /** No line begins with a slash. */
  protected readonly name = computed(() => this.item().name.replace(/ \//g, '\u00a0/'));
}
