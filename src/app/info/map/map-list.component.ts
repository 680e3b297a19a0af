import { Component, computed, DestroyRef, ElementRef, inject, input, output, signal, viewChild } from '@angular/core';
import { ModalsService } from '@app/core/alerts/modals.service';
import { MapService } from '../map.service';
import type { MapItem } from '../map.types';
import { draggedLift, liftOf, type SheetPosition, snapLift, snapTarget } from './list-sheet';
import { MapItemInfoComponent } from './map-item-info.component';
import { MapListItemComponent } from './map-list-item.component';

/** Height of the strip of tabs. */
export const tabsHeight = 50;

interface Gesture {
  readonly from: number;
  travel?: number;
  up: boolean;
  /** The lift to which the gesture has moved the sheet. */
  lift?: number;
}

/** The list of places on a sheet over the map, which the customer pulls up and down. At the top the list scrolls. */
@Component({
  selector: 'app-map-list',
  imports: [MapListItemComponent],
  templateUrl: './map-list.component.html',
  styleUrl: './map-list.component.css',
  host: {
    '[style.transform]': 'shift()',
    '(touchstart)': 'start($event.touches[0])',
    '(touchmove)': 'drag($event)',
    '(touchend)': 'end()',
    '(touchcancel)': 'end()',
    '(pointerdown)': 'startByMouse($event)',
  },
})
export class MapListComponent {
  readonly #element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  readonly #modals = inject(ModalsService);

  readonly items = input<readonly MapItem[]>([]);
  readonly type = input('');

  readonly typeChange = output<string>();
  readonly listPanMove = output<{ current: number; height: number }>();

  protected readonly tabsName = signal<readonly string[]>([]);
  protected readonly list = viewChild.required<ElementRef<HTMLElement>>('list');
  protected readonly overflow = signal<'auto' | 'hidden'>('hidden');
  readonly #lift = signal(0);
  protected readonly shift = computed(() => `translateY(${-this.#lift()}px)`);

  /** Where the sheet stands between gestures. */
  #lastTouch = 0;
  /** How far the list was scrolled when the last gesture ended. */
  #offset = 0;
  #topPosition = false;
  #gesture?: Gesture;
  #snap?: { readonly timer: ReturnType<typeof setInterval>; readonly target: number };

  constructor() {
    void inject(MapService)
      .getTabsName()
      .then(
        (names) => this.tabsName.set(names),
        () => undefined,
      );
    inject(DestroyRef).onDestroy(() => clearInterval(this.#snap?.timer));
  }

  setPosition(position: SheetPosition, animated = false): void {
    const target = liftOf(position, this.#height());
    if (animated) {
      this.#createListMove(this.#lastTouch, target);
    } else {
      this.#endSnap();
      this.#moveList(target);
    }
    this.#lastTouch = target;
  }

  /** Another tab, search or filter begins with its first place. */
  scrollToTop(): void {
    this.list().nativeElement.scrollTop = 0;
    this.#offset = 0;
  }

  getCurrentPosition(): number {
    return this.#lastTouch;
  }

  protected setType(event: Event, name: string): void {
    event.stopPropagation();
    this.typeChange.emit(name);
  }

  protected selectItem(event: Event, item: MapItem): void {
    event.stopPropagation();
    void this.#modals.showModal(MapItemInfoComponent, { item });
  }

  protected start(touch?: Pick<Touch, 'screenY'>): void {
    if (!touch) return;
    this.#endSnap();
    // The search puts the sheet at the top without a drag.
    this.#topPosition = this.#lift() >= this.#height();
    this.#setOverflow();
    this.#gesture = { from: touch.screenY, up: false };
  }

  protected drag(event: TouchEvent): void {
    const touch = event.touches[0];
    if (touch && this.#move(touch.screenY) && event.cancelable) event.preventDefault();
  }

  protected startByMouse(event: PointerEvent): void {
    if (event.pointerType !== 'mouse' || event.button) return;
    this.start(event);
    const ended = new AbortController();
    const { signal } = ended;
    document.addEventListener('pointermove', ({ screenY }) => this.#move(screenY), { signal });
    const end = (): void => {
      ended.abort();
      this.end();
    };
    for (const name of ['pointerup', 'pointercancel']) document.addEventListener(name, end, { signal });
  }

  protected end(): void {
    const gesture = this.#gesture;
    this.#gesture = undefined;
    const scrolled = this.#scrolled();
    const lift = gesture?.lift;
    if (lift !== undefined) {
      const snaps = !this.#topPosition && lift !== this.#lastTouch && !scrolled;
      this.#lastTouch = lift;
      if (snaps) this.#createListMove(lift, snapTarget(gesture!.up, lift, this.#height()));
    }
    this.#offset = scrolled;
    this.#setOverflow();
  }

  /** False: the finger scrolls the list, or moves nothing. */
  #move(y: number): boolean {
    const gesture = this.#gesture;
    if (!gesture || this.#snap) return false;
    const travel = gesture.from - y;
    const scrolls = this.#topPosition && (this.#scrolled() > 0 || travel > 0);
    this.overflow.set(scrolls ? 'auto' : 'hidden');
    if (scrolls) return false;
    if (gesture.travel !== undefined && travel !== gesture.travel) gesture.up = travel > gesture.travel;
    gesture.travel = travel;
    const height = this.#height();
    const lift = draggedLift(travel, this.#lastTouch, this.#offset, height);
    if (lift !== (gesture.lift ?? this.#lastTouch)) {
      gesture.lift = lift;
      this.#moveList(lift);
      this.#topPosition = lift >= height;
    }
    return true;
  }

  #createListMove(from: number, target: number): void {
    this.#endSnap();
    let tick = 0;
    const timer = setInterval(() => {
      const lift = snapLift(from, target, tick++);
      if (lift === undefined) this.#endSnap();
      else this.#moveList(lift);
    }, 16);
    this.#snap = { timer, target };
  }

  #endSnap(): void {
    if (!this.#snap) return;
    const { timer, target } = this.#snap;
    clearInterval(timer);
    this.#snap = undefined;
    this.#moveList(target);
    this.#lastTouch = target;
    this.#offset = this.#scrolled();
    this.#topPosition = target >= this.#height();
    this.#setOverflow();
  }

  #moveList(lift: number): void {
    this.#lift.set(lift);
    this.listPanMove.emit({ current: lift, height: this.#height() });
  }

  #setOverflow(): void {
    this.overflow.set(this.#topPosition ? 'auto' : 'hidden');
  }

  #scrolled = (): number => this.list().nativeElement.scrollTop;
  #height = (): number => this.#element.offsetHeight - tabsHeight;
}
