import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  booleanAttribute,
  Component,
  computed,
  contentChild,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  output,
  signal,
  TemplateRef,
  untracked,
  viewChild,
} from '@angular/core';
import { watchDrags } from '../drag';
import type { SliderChange, SliderItem } from './slider.types';

/** As long as `--app-calm`. */
const moveMs = 300;

/** By then the customer has heard which card is in view now. */
const heardMs = 10_000;

/** How many times a short list is repeated, so that there is always a card beyond the neighbours. */
const copies = (length: number): number => (length === 2 ? 3 : length === 3 || length === 4 ? 2 : 1);

const modulo = (value: number, length: number): number => ((value % length) + length) % length;

const placeOf = (id: unknown, items: readonly SliderItem[]): number =>
  id === undefined || id === null ? -1 : items.findIndex((item) => item.id === id);

/**
 * Endless carousel of cards. The template inside draws one card:
 * `<app-slider [slides]="cards()"><ng-template let-card>…</ng-template></app-slider>`.
 */
@Component({
  selector: 'app-slider',
  imports: [NgTemplateOutlet],
  templateUrl: './slider.component.html',
  styleUrl: './slider.component.css',
  host: {
    '[style.--slider-gap.px]': 'padding()',
    '[class.indented]': '!noIndent()',
    '[class.styled]': '!noAdditionalSlidesStyling()',
    '[class.disabled]': 'disabled()',
    '[attr.data-mark]': "movable() ? 'edge-pulls' : null",
    role: 'group',
    'aria-roledescription': 'карусель',
    '[attr.tabindex]': 'movable() ? 0 : null',
    '(keydown.arrowleft)': 'step(-1)',
    '(keydown.arrowright)': 'step(1)',
  },
})
export class SliderComponent<T extends SliderItem> {
  readonly slides = input<readonly T[] | null>();
  readonly initialId = input<unknown>();
  readonly initialIndex = input<number | null>(0);
  readonly disabled = input(false, { transform: booleanAttribute });
  /** Cards as wide as the carousel: the neighbours don't show at the edges. */
  readonly noIndent = input(false, { transform: booleanAttribute });
  /** Cards without shadow and corners. */
  readonly noAdditionalSlidesStyling = input(false, { transform: booleanAttribute });
  /** Pixels between two cards. */
  readonly padding = input(16);

  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly change = output<SliderChange<T>>();

  protected readonly template = contentChild(TemplateRef);
  protected readonly strip = viewChild<ElementRef<HTMLElement>>('strip');

  readonly #items = signal<readonly T[]>([]);
  /** The position in view, not wrapped around: it grows to the right and falls to the left without end. */
  protected readonly current = signal(0);
  protected readonly drag = signal(0);
  protected readonly sliding = signal(false);
  /** For screen readers: the card that the customer has moved into view, or that has replaced his. */
  protected readonly told = signal('');

  protected readonly cards = computed(() => {
    const items = this.#items();
    const all = Array.from({ length: copies(items.length) }, (_, copy) =>
      items.map((item, index) => ({ item, key: `${copy} ${item.id ?? index}` })),
    ).flat();
    const current = this.current();
    return all.map((card, index) => {
      // Cards stand around the one in view, half of them at each side.
      const ahead = modulo(index - current, all.length);
      return { ...card, place: ahead > all.length / 2 ? ahead - all.length : ahead };
    });
  });

  protected readonly movable = computed(() => this.#items().length > 1 && !this.disabled());

  readonly #host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  #moving = false;
  #report: ReturnType<typeof setTimeout> | undefined;
  #move: ReturnType<typeof setTimeout> | undefined;
  /** Set while the customer may not have heard yet that another card has taken the place of the one in view. */
  #word: ReturnType<typeof setTimeout> | undefined;
  /**
   * The card that the customer has moved to, or else the one that the screen names: in view whenever the list has it.
   * Another that has stood in for it for `heardMs` is chosen instead: he may have typed a sum for that one.
   */
  #chosen: unknown;
  /** The card that the screen named when the list came last. */
  #named: unknown;

  constructor() {
    effect(() => {
      const slides = this.slides();
      if (slides) untracked(() => this.#take(slides));
    });
    const destroyed = inject(DestroyRef);
    afterNextRender(() => {
      const stop = watchDrags(this.#host, {
        axis: 'x',
        claim: () => this.#free(),
        move: (distance) => this.#dragged(distance),
        end: (distance, flick) => this.#released(distance, flick),
      });
      destroyed.onDestroy(stop);
    });
    destroyed.onDestroy(() => {
      clearTimeout(this.#report);
      clearTimeout(this.#move);
      clearTimeout(this.#word);
    });
  }

  /** Shows the first card with that id, or the one to begin with when none has it. */
  setSlideById(id: unknown, animate = false): void {
    const items = this.#items();
    if (!items.length) return;
    const index = placeOf(id, items);
    this.#show(index < 0 ? this.#initialIndex(items) : index, animate);
    this.#choose();
  }

  /** One card on or back; 0 brings the card in view back into its place. */
  protected step(by: -1 | 0 | 1): void {
    if (!this.#free()) return;
    this.#moving = true;
    this.#move = setTimeout(() => {
      this.#moving = false;
      if (by) this.#tell();
    }, moveMs);
    this.sliding.set(true);
    this.drag.set(0);
    if (!by) return;
    clearTimeout(this.#word);
    this.#word = undefined;
    this.current.update((current) => current + by);
    this.#choose();
    this.#announce();
  }

  #take(slides: readonly T[]): void {
    const before = this.#currentItem();
    this.#items.set(slides);
    if (!slides.length) return;
    if (!before) this.#chosen ??= this.initialId();
    const kept = [this.#chosen, before?.id].map((id) => placeOf(id, slides)).find((place) => place >= 0);
    const index = kept ?? this.#initialIndex(slides);
    const id = slides[index]?.id;
    // The screen names another one now, such as an account that has taken the place of the offer to open it.
    if (kept === undefined && id === this.initialId() && id !== this.#named) this.#chosen = id;
    this.#named = this.initialId();
    const isReplaced = !!before && id !== before.id;
    // The card that the screen names is there at once.
    this.#show(index, isReplaced && id !== (this.initialId() ?? null));
    if (isReplaced || this.#word) this.#tellReplaced();
  }

  #choose(): void {
    this.#chosen = this.#currentItem()?.id;
  }

  /**
   * Mostly the customer has moved another carousel, which is told first. If he soon moves that again, this card may not
   * have been heard. But then the list changes again, too, and the card is told once more.
   */
  #tellReplaced(): void {
    clearTimeout(this.#word);
    this.#word = setTimeout(() => {
      this.#tell(this.#host.ariaLabel);
      this.#word = setTimeout(() => {
        this.#word = undefined;
        if (this.#chosen) this.#choose();
      }, heardMs);
    }, moveMs);
  }

  #initialIndex(items: readonly T[]): number {
    const index = placeOf(this.initialId(), items);
    return index < 0 ? Math.min(this.initialIndex() ?? 0, items.length - 1) : index;
  }

  #show(index: number, animate: boolean): void {
    this.sliding.set(animate);
    this.drag.set(0);
    this.told.set('');
    this.current.update((current) => (animate ? current + (this.cards()[index]?.place ?? 0) : index));
    this.#announce();
  }

  #free(): boolean {
    return this.movable() && !this.#moving;
  }

  #dragged(distance: number): void {
    this.sliding.set(false);
    this.drag.set(distance);
  }

  #released(distance: number, flick: boolean): void {
    const half = (this.strip()?.nativeElement.offsetWidth ?? 0) / 2;
    const moves = flick || Math.abs(distance) > half;
    this.step(moves ? (distance > 0 ? -1 : 1) : 0);
  }

  #currentItem(): T | undefined {
    return this.#items()[modulo(this.current(), this.#items().length)];
  }

  #tell(group?: string | null): void {
    const cards = [...(this.strip()?.nativeElement.children ?? [])] as HTMLElement[];
    const card = cards.find(({ inert }) => !inert)?.innerText ?? '';
    this.told.set(group ? `${group}: ${card}` : card);
  }

  #announce(): void {
    clearTimeout(this.#report);
    this.#report = setTimeout(() => {
      const { length } = this.#items();
      const item = this.#currentItem();
      if (item) this.change.emit({ item, index: modulo(this.current(), length), length });
    });
  }
}
