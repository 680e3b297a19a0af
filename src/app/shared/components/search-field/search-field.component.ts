import { Component, input, output } from '@angular/core';
import { SvgIconComponent } from '../svg-icon/svg-icon.component';

/** The search field in a page. */
@Component({
  selector: 'app-search-field',
  imports: [SvgIconComponent],
  template: `
    <label>
      <app-svg-icon [icon]="isIos ? 'search' : 'search-md'" />
      <input
        #field
        type="search"
        enterkeyhint="search"
        autocomplete="off"
        placeholder="Поиск"
        aria-label="Поиск"
        [value]="text()"
        (input)="searchInput.emit(field.value)"
        (keyup.enter)="field.blur()"
        (keyup.shift.enter)="field.blur()"
      />
    </label>
  `,
  styles: `
    :host {
      display: block;
    }
    label {
      --icon-size: 20px;

      display: flex;
      gap: 8px;
      align-items: center;
      min-height: 36px;
      padding: 0 12px;
      border-radius: var(--app-radius-pill);
      background: var(--app-mist);
      color: var(--app-ink-2);
    }
    label:focus-within {
      box-shadow: inset 0 0 0 1px var(--app-green);
    }
    input {
      flex: 1;
      min-width: 0;
      padding: 0;
      border: 0;
      outline: none;
      background: none;
      color: var(--app-ink);
      font: var(--app-type-body);
    }
    input::placeholder {
      color: var(--app-ink-2);
    }
    input:focus-visible {
      box-shadow: none;
    }
  `,
})
export class SearchFieldComponent {
  /** The text to show, for a search that began elsewhere. */
  readonly text = input('');

  /** The whole text after each change. */
  readonly searchInput = output<string>();

  protected readonly isIos = document.documentElement.classList.contains('ios');
}
