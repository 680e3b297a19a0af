/*
 * Centres a loader under an optional translated text. The diameter reaches the loader's box as a
 * pixel length in the custom property `--loader-size`, from which the span takes both its width
 * and its height, while the class and the background colour go to the host element itself.
 */
import { Component, input } from '@angular/core';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { SafeHtmlDirective } from '@app/shared/pipes/safe-html.directive';
import { TranslatePipe } from './translate';

/** The app's turning blades in any size, with a text before them. */
@Component({
  selector: 'app-spinner',
  imports: [LoaderComponent, SafeHtmlDirective, TranslatePipe],
  template: `
    @if (text()) {
      <div [appSafeHtml]="text() | translate"></div>
    }
    <span [style.--loader-size.px]="diameter()"><app-loader /></span>
  `,
  styles: `
    :host {
      display: grid;
      gap: 8px;
      place-content: center;
      place-items: center;
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
    span {
      position: relative;
      width: var(--loader-size);
      height: var(--loader-size);
      isolation: isolate;
    }
  `,
  host: { '[class]': 'loaderClass()', '[style.background-color]': 'customBg()' },
})
export class SpinnerComponent {
  readonly diameter = input(40);
  /** Markup. */
  readonly text = input<string>();
  /**
   * Left unset, it writes no inline colour, so a background that comes from `loaderClass` can
   * show.
   */
  readonly customBg = input<string>();
  readonly loaderClass = input('');
}
