import { Component, input, output } from '@angular/core';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';

/** A page whose content is still on its way from the bank, or did not come. */
@Component({
  selector: 'app-searching',
  imports: [LoadAgainComponent, LoaderComponent],
  template: `
    @if (failed()) {
      <app-load-again (again)="again.emit()" />
    } @else {
      <div><app-loader [relative]="true" />{{ text() }}</div>
    }
  `,
  styles: `
    :host {
      display: block;
      height: 100%;
    }
    div {
      display: grid;
      gap: 16px;
      place-content: center;
      height: 100%;
      color: var(--app-ink-2);
      font: var(--app-type-note);
      text-align: center;
    }
  `,
})
export class SearchingComponent {
  readonly text = input.required<string>();
  readonly failed = input(false);
  readonly again = output<void>();
}
