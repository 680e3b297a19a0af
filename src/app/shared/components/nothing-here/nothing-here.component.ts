import { booleanAttribute, Component, input } from '@angular/core';
import { SvgIconComponent } from '../svg-icon/svg-icon.component';

/** Stands where a list has nothing to show: a picture, what is missing, and the button that helps, if there is one. */
@Component({
  selector: 'app-nothing-here',
  imports: [SvgIconComponent],
  template: `
    @if (!small()) {
      <span class="picture">
        <app-svg-icon [icon]="icon()" />
        @if (failed()) {
          <app-svg-icon class="cross" icon="close-small" />
        }
      </span>
    }
    <p role="status"><ng-content /></p>
    <ng-content select="app-button" />
  `,
  styles: `
    /* as far below the head on every page; above the keyboard on small phones, too */
    :host {
      display: grid;
      grid-template-columns: minmax(0, 326px);
      gap: 24px;
      justify-content: center;
      padding: 80px 16px 32px;
      color: var(--app-ink);
      text-align: center;
    }
    :host(.small) {
      gap: 12px;
      padding-block: 0 4px;
    }
    .picture {
      --icon-size: 48px;
      --tint: var(--app-green-tint);

      position: relative;
      display: grid;
      place-items: center;
      justify-self: center;
      width: 104px;
      height: 104px;
      border-radius: 50%;
      background: var(--tint);
      color: var(--app-green-text);
    }
    /* The icons are drawn for 24 px: at twice the size their lines would be too thick. */
    .picture > :first-child {
      stroke: var(--tint);
      stroke-width: 4px;
    }
    :host(.failed) .picture {
      --tint: var(--app-red-tint);

      color: var(--app-red);
    }
    .cross {
      --icon-size: 16px;

      position: absolute;
      right: 2px;
      bottom: 2px;
      display: grid;
      place-items: center;
      width: 26px;
      height: 26px;
      border: 3px solid var(--app-paper);
      border-radius: 50%;
      background: var(--app-red);
      color: #fff;
    }
    p {
      margin: 0;
      font: var(--app-type-headline);
      overflow-wrap: anywhere;
      text-wrap: balance;
    }
    :host(.small) p {
      font: var(--app-type-body);
    }
    /* The keyboard leaves a sheet too little room for the picture. */
    @container (height < 430px) {
      :host {
        padding-top: 24px;
      }
      .picture {
        display: none;
      }
    }
  `,
  host: { '[class.failed]': 'failed()', '[class.small]': 'small()' },
})
export class NothingHereComponent {
  readonly icon = input.required<string>();
  /** It may be there, but could not be loaded. */
  readonly failed = input(false, { transform: booleanAttribute });
  /** Without the picture, for a card. */
  readonly small = input(false, { transform: booleanAttribute });
}
