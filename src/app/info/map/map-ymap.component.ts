import {
  Component,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  input,
  output,
  signal,
  untracked,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import type ymaps from 'yandex-maps';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subscription } from 'rxjs';
import { geolocation, type GeoPosition } from '@app/platform/geolocation';
import { ModalsService } from '@app/core/alerts/modals.service';
import { ActionSheetController } from '@app/core/navigation/overlay-controllers';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { positionOf } from '../distance';
import type { MapItem, MapPosition, MapUserPosition } from '../map.types';
import { loadMapApi, mapApi } from './map-api';
import { balloonContent, mapBalloonLayout } from './map-balloon';
import { MapItemInfoComponent } from './map-item-info.component';
import { openNavigator } from './open-navigator';

const start = { center: [55.76, 37.64], zoom: 7, controls: [] };
const nearZoom = 14;
const positionSearchMs = 30_000;

const icon = (name: string): object => ({
  iconLayout: 'default#image',
  iconImageHref: `assets/imgs/${name}.svg`,
  iconImageSize: [42, 42],
  iconImageOffset: [-10, -40],
});

/** The outside map with the bank's places on it, and the customer's own. Its script is loaded when this page needs it. */
@Component({
  selector: 'app-map-ymap',
  imports: [LoadAgainComponent, SvgIconComponent],
  // The styles have to reach the balloon, which the map service builds.
  encapsulation: ViewEncapsulation.None,
  template: `
    <div #area class="area"></div>
    @if (failed()) {
      <app-load-again (again)="initMap()" />
    } @else {
      <button
        type="button"
        class="gps"
        aria-label="Моё положение"
        [class.searching]="searchingPosition()"
        [attr.aria-disabled]="searchingPosition() || null"
        (click)="findPosition()"
      >
        <app-svg-icon icon="map-position" />
      </button>
    }
  `,
  styleUrl: './map-ymap.component.css',
})
export class MapYmapComponent {
  readonly #actionSheets = inject(ActionSheetController);
  readonly #modals = inject(ModalsService);
  readonly #destroyed = inject(DestroyRef);

  readonly items = input<readonly MapItem[]>([]);

  readonly mapInited = output<void>();
  readonly positionFound = output<MapUserPosition>();
  /** The map or one of its places was tapped. */
  readonly mapClicked = output<void>();

  protected readonly area = viewChild.required<ElementRef<HTMLElement>>('area');
  protected readonly searchingPosition = signal(false);
  protected readonly failed = signal(false);

  #map?: ymaps.Map;
  #places?: ymaps.GeoObjectCollection;
  #marker?: ymaps.Placemark;
  #layout?: unknown;
  #activePlaceMark?: MapItem;
  readonly #marks = new Map<MapItem, ymaps.Placemark>();
  #position?: MapPosition;
  #watching = Subscription.EMPTY;

  constructor() {
    effect(() => {
      this.items();
      untracked(() => this.#renderPoints());
    });
    this.#destroyed.onDestroy(() => this.#map?.destroy());
    void this.initMap();
    // The list beside the map tells the distances also while that is slow to come.
    void this.findPosition();
  }

  /** The list below has moved. */
  rerenderMap(): void {
    this.#map?.container.fitToViewport();
  }

  setMapPosition(point: MapPosition): void {
    void this.#map?.setCenter([...point], nearZoom);
  }

  protected async initMap(): Promise<void> {
    this.failed.set(false);
    try {
      await loadMapApi();
    } catch (error) {
      console.debug('There is no map', error);
      this.failed.set(true);
      return;
    }
    if (this.#destroyed.destroyed) return;
    const map = new (mapApi().Map)(this.area().nativeElement, start, { suppressMapOpenBlock: true });
    this.#layout = mapBalloonLayout((byButton) => this.#openBalloon(byButton));
    this.#places = new (mapApi().GeoObjectCollection)();
    map.geoObjects.add(this.#places);
    map.events.add('click', () => {
      void map.balloon.close();
      this.mapClicked.emit();
    });
    map.events.add('boundschange', () => this.#renderPoints());
    this.#map = map;
    this.#renderPoints();
    this.mapInited.emit();
    if (!this.#position) return;
    this.#markPosition(this.#position);
    this.setMapPosition(this.#position);
  }

  protected async findPosition(): Promise<void> {
    if (this.searchingPosition()) return;
    this.searchingPosition.set(true);
    // A browser's question for the permission may stay open for ever.
    const ends = setTimeout(() => this.searchingPosition.set(false), positionSearchMs);
    try {
      const position = await geolocation.current();
      this.#positionFounded(position);
      this.setMapPosition([position.latitude, position.longitude]);
    } catch (error) {
      console.debug('The position was not found', error);
    }
    clearTimeout(ends);
    this.searchingPosition.set(false);
    this.#watchPosition();
  }

  /** Only after a search, which asks for the permission. One that has found nothing may have been too short. */
  #watchPosition(): void {
    if (this.#destroyed.destroyed) return;
    this.#watching.unsubscribe();
    this.#watching = geolocation.watch$.pipe(takeUntilDestroyed(this.#destroyed)).subscribe({
      next: (position) => this.#positionFounded(position),
      error: (error: unknown) => console.debug('The position is not watched', error),
    });
  }

  #positionFounded({ latitude, longitude }: GeoPosition): void {
    if (this.#destroyed.destroyed) return;
    this.#position = [latitude, longitude];
    this.#markPosition(this.#position);
    this.positionFound.emit({ position: this.#position });
    this.searchingPosition.set(false);
  }

  #markPosition(point: MapPosition): void {
    if (this.#marker) this.#marker.geometry?.setCoordinates([...point]);
    else if (this.#map) {
      this.#marker = new (mapApi().Placemark)([...point], {}, { preset: 'islands#redCircleDotIcon' });
      this.#map.geoObjects.add(this.#marker);
    }
  }

  /** Draws only the places in view. Those that stay in view keep their mark and their balloon. */
  #renderPoints(): void {
    const [map, places] = [this.#map, this.#places];
    if (!map || !places) return;
    const [[south = NaN, west = NaN] = [], [north = NaN, east = NaN] = []] = map.getBounds();
    const inView = (item: MapItem): boolean => {
      const [latitude, longitude] = positionOf(item) ?? [NaN, NaN];
      return latitude > south && latitude < north && longitude > west && longitude < east;
    };
    for (const [item, mark] of this.#marks) {
      if (this.items().includes(item) && inView(item)) continue;
      places.remove(mark);
      this.#marks.delete(item);
    }
    for (const item of this.items()) {
      if (this.#marks.has(item) || !inView(item)) continue;
      const mark = this.#placemark(item, positionOf(item)!);
      this.#marks.set(item, mark);
      places.add(mark);
    }
  }

  #placemark(item: MapItem, point: MapPosition): ymaps.Placemark {
    const options = {
      ...icon(item.typecode === '01' ? 'bnkPin' : 'atmPin'),
      balloonShadow: false,
      balloonLayout: this.#layout,
      balloonPanelMaxMapArea: 0,
      hideIconOnBalloonOpen: false,
      balloonOffset: [0, -50],
    };
    const placemark = new (mapApi().Placemark)(
      [...point],
      { balloonContent: balloonContent(item) },
      options as ymaps.IPlacemarkOptions,
    );
    placemark.events.add('click', () => {
      this.#activePlaceMark = item;
      // Its distance may be another by now.
      placemark.properties.set('balloonContent', balloonContent(item));
      this.mapClicked.emit();
    });
    return placemark;
  }

  #openBalloon(byButton: boolean): void {
    const item = this.#activePlaceMark;
    if (!item) return;
    if (byButton) void openNavigator(item, this.#actionSheets);
    else void this.#modals.showModal(MapItemInfoComponent, { item });
  }
}
