import {
  Component,
  ElementRef,
  afterRenderEffect,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { IonRippleEffect } from '@ionic/angular/ion-ripple-effect';
import { NothingHereComponent } from '@app/shared/components/nothing-here/nothing-here.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';

/** How an option is shown. */
export interface OptionRow {
  readonly caption: string;
  /** Second line, smaller. */
  readonly note?: string;
  readonly picked?: boolean;
  readonly removable?: boolean;
}

const rowsBeyondView = 6;
/** Up to this many rows, each grows with its text. Of a longer list only the rows near the view exist. */
const shortList = 100;

/** The choices below a line of text. The phone's contacts or the banks of a country may be thousands. */
@Component({
  selector: 'app-option-list',
  imports: [IonRippleEffect, NothingHereComponent, SvgIconComponent],
  template: `
    <div [style.height.px]="before() * height()"></div>
    <ul>
      @for (row of drawn(); track row.key) {
        <li [class.picked]="row.picked">
          <button
            type="button"
            class="ion-activatable"
            [attr.aria-pressed]="row.picked"
            (click)="pick.emit(row.option)"
          >
            <span class="caption">{{ row.caption }}</span>
            @if (row.note) {
              <span class="note">{{ row.note }}</span>
            }
            <ion-ripple-effect />
          </button>
          @if (row.picked) {
            <app-svg-icon icon="success" />
          }
          @if (row.removable) {
            <button
              type="button"
              class="remove"
              [attr.aria-label]="'Удалить: ' + row.caption"
              (click)="remove.emit(row.option)"
            >
              <app-svg-icon icon="close" />
            </button>
          }
        </li>
      }
    </ul>
    <div [style.height.px]="after() * height()"></div>
    @if (!options().length && !mayBeEmpty()) {
      <app-nothing-here icon="search">Ничего не найдено</app-nothing-here>
    }
    <ng-content />
  `,
  styleUrl: './option-list.component.css',
  host: { '[class.wrap]': 'wrap()', '(scroll)': 'scrolled.set(host.scrollTop)' },
})
export class OptionListComponent<T> {
  protected readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly options = input.required<readonly T[]>();
  /** Asked for the rows near the view only. */
  readonly rowOf = input.required<(option: T) => OptionRow>();
  /** However short the list is, what doesn't fit on a line is cut off. */
  readonly oneLine = input(false);
  /** Stays blank without options: the typed text counts by itself, or the bank hasn't answered yet. */
  readonly mayBeEmpty = input(false);
  readonly pick = output<T>();
  readonly remove = output<T>();

  protected readonly wrap = computed(() => !this.oneLine() && this.options().length <= shortList);
  protected readonly scrolled = signal(0);
  protected readonly height = signal(60);
  protected readonly before = computed(() => {
    if (this.wrap()) return 0;
    const hidden = Math.floor(this.scrolled() / this.height()) - rowsBeyondView;
    return Math.max(0, Math.min(hidden, this.options().length - rowsBeyondView));
  });
  protected readonly drawn = computed(() => {
    const inView = this.wrap() ? Infinity : Math.ceil(window.innerHeight / this.height()) + 2 * rowsBeyondView;
    return this.options()
      .slice(this.before(), this.before() + inView)
      .map((option, place) => ({ ...this.rowOf()(option), option, key: this.#keyOf(option) ?? this.before() + place }));
  });
  protected readonly after = computed(() => this.options().length - this.before() - this.drawn().length);
  readonly #first = computed(() => this.#keyOf(this.options()[0]));

  constructor() {
    // Rows grow with the phone's text size.
    afterRenderEffect(() => {
      const row = this.drawn().length && this.host.querySelector('li');
      // Nothing has a height before the window shows.
      const height = row && row.getBoundingClientRect().height;
      if (height) this.height.set(height);
    });
    // A new search scrolls back to its best match.
    effect(() => {
      this.#first();
      this.host.scrollTop = 0;
    });
  }

  #keyOf(option: T | undefined): unknown {
    const { id, token, value } = (option ?? {}) as { id?: unknown; token?: unknown; value?: unknown };
    return id || token || (value === '' ? undefined : value);
  }
}
