import { NgTemplateOutlet } from '@angular/common';
import {
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  signal,
  type TemplateRef,
} from '@angular/core';

export interface RowContext<T> {
  readonly $implicit: T;
}

interface Row<T> {
  readonly item: T;
  readonly key: unknown;
  readonly size: number;
  readonly isDrawn: boolean;
  /** What stands in its place until it is drawn. */
  readonly gap: Gap;
}

interface Gap {
  readonly width: number;
  readonly height: number;
  readonly margin?: string;
}

/** In px: what lies that far down is always drawn, so that a list never begins with a gap. */
const firstView = 1200;
/** In px from the view: a row is drawn when it comes nearer than the first, and let go beyond the second. */
const [near, far] = [600, 4000];

/** The rows of `*appLong`. */
@Component({
  selector: 'app-long-list',
  imports: [NgTemplateOutlet],
  template: `
    @for (row of rows(); track row.key) {
      @if (row.isDrawn) {
        <ng-container [ngTemplateOutlet]="template()" [ngTemplateOutletContext]="{ $implicit: row.item }" />
      } @else {
        <div
          class="to-come"
          [style.--width.px]="row.gap.width"
          [style.height.px]="row.gap.height"
          [style.margin]="row.gap.margin"
        ></div>
      }
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    .to-come {
      flex: none;
      width: min(100%, var(--width));
    }
  `,
})
export class LongListComponent<T> {
  readonly template = input.required<TemplateRef<RowContext<T>>>();
  readonly items = input.required<readonly T[]>();
  readonly key = input.required<(item: T) => unknown>();
  readonly size = input.required<(item: T) => number>();

  readonly #host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** The keys of the rows below the first view that are drawn. */
  readonly #drawn = signal<ReadonlySet<unknown>>(new Set());
  /** The place that rows took before they were let go, by their keys. It counts while their `size` is the same. */
  readonly #gaps = new Map<unknown, { readonly size: number; readonly gap: Gap }>();
  #observer?: IntersectionObserver;
  #shown = new Map<Element, Row<T>>();

  protected readonly rows = computed(() => {
    let below = 0;
    return this.items().map((item): Row<T> => {
      const size = this.size()(item);
      const key = this.key()(item);
      const isDrawn = below < firstView || this.#drawn().has(key);
      below += size;
      const before = this.#gaps.get(key);
      const gap = before?.size === size ? before.gap : { width: size, height: size };
      return { item, key, size, isDrawn, gap };
    });
  });

  constructor() {
    afterRenderEffect(() => this.#watch(this.rows()));
    inject(DestroyRef).onDestroy(() => this.#observer?.disconnect());
  }

  /** Each row is one element, drawn or not. */
  #watch(rows: readonly Row<T>[]): void {
    const before = this.#shown;
    this.#shown = new Map();
    for (const [at, row] of rows.entries()) {
      const element = this.#host.children[at];
      if (element) this.#shown.set(element, row);
    }
    for (const element of before.keys()) if (!this.#shown.has(element)) this.#observer?.unobserve(element);
    for (const [element, { isDrawn }] of this.#shown) {
      if (isDrawn || before.has(element)) continue;
      this.#observer ??= new IntersectionObserver((entries) => this.#draw(entries), { scrollMargin: `${near}px` });
      this.#observer.observe(element);
    }
  }

  #draw(entries: readonly IntersectionObserverEntry[]): void {
    const come = entries.filter(({ isIntersecting }) => isIntersecting).map(({ target }) => this.#shown.get(target));
    if (!come.length) return;
    const stay = [...this.#shown].filter(([element, row]) => this.#drawn().has(row.key) && !this.#letGo(element, row));
    this.#drawn.set(new Set([...stay.map(([, row]) => row), ...come].map((row) => row?.key)));
  }

  /** Remembers the place of a row that is far from the view. One that is being used stays. */
  #letGo(element: Element, { key, size }: Row<T>): boolean {
    const { top, bottom, left, right, width, height } = element.getBoundingClientRect();
    const isNear = bottom > -far && top < innerHeight + far && right > -far && left < innerWidth + far;
    if (isNear || element.contains(document.activeElement)) return false;
    this.#gaps.set(key, { size, gap: { width, height, margin: getComputedStyle(element).margin } });
    return true;
  }
}
