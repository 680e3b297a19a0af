import { afterNextRender, Component, Injector, inject, input, signal, viewChild } from '@angular/core';
import { ScreenLoading, withoutOverlays } from '@app/core/loader/screen-loading';
import { ModalsService } from '@app/core/alerts/modals.service';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { MapService } from '../map.service';
import type { MapFilter, MapItem, MapUserPosition } from '../map.types';
import type { SheetPosition } from './list-sheet';
import { MapFiltersComponent } from './map-filters.component';
import { MapListComponent, tabsHeight } from './map-list.component';
import { MapYmapComponent } from './map-ymap.component';

/** What the page is opened with. */
export interface MapNavigationState {
  readonly tabBarDisabled?: boolean;
  /** The tab to open. */
  readonly type?: string;
  /** Where the list stands at first. */
  readonly position?: SheetPosition;
}

/** The map and the list over it show the same places: those of a tab that fit search and filter. */
@Component({
  selector: 'app-map-container',
  imports: [LoadAgainComponent, LoaderComponent, MapListComponent, MapYmapComponent],
  template: `
    @if (loading.failed()) {
      <app-load-again (again)="loading.load()" />
    } @else {
      @if (!items()) {
        <app-loader />
      }
      <app-map-ymap
        [class.to-come]="!items()"
        [style.bottom.px]="mapBottom()"
        [items]="items() ?? []"
        (mapClicked)="onMapClicked()"
        (positionFound)="positionFound($event)"
      />
      <app-map-list
        [class.to-come]="!items()"
        [items]="items() ?? []"
        [type]="type()"
        (listPanMove)="onListPanMove($event)"
        (typeChange)="changeType($event)"
      />
    }
  `,
  styles: `
    :host {
      position: relative;
      display: block;
      height: 100%;
      overflow: hidden;
    }
    .to-come {
      visibility: hidden;
    }
  `,
})
export class MapContainerComponent {
  readonly #injector = inject(Injector);
  readonly #map = inject(MapService);
  readonly #modals = inject(ModalsService);

  readonly state = input<MapNavigationState>();

  protected readonly type = signal('');
  protected readonly items = signal<readonly MapItem[] | undefined>(undefined);
  protected readonly loading = new ScreenLoading(() => this.#firstItems(), {
    ...withoutOverlays,
    show: () => {
      const { position = 'middle' } = this.state() ?? { position: 'bottom' as const };
      afterNextRender(() => this.sheet()?.setPosition(position), { injector: this.#injector });
    },
  });
  protected readonly mapBottom = signal(tabsHeight + 3);
  protected readonly sheet = viewChild(MapListComponent);
  protected readonly ymap = viewChild(MapYmapComponent);

  #filters: MapFilter = { services: [] };
  #searchQuery = '';
  #mapUserPosition?: MapUserPosition;

  async search(text: string): Promise<void> {
    this.#searchQuery = text;
    await this.#filterAnew();
  }

  async openFilter(): Promise<void> {
    const chosen = await this.#modals.showModal<MapFilter>(MapFiltersComponent, { filters: this.#filters });
    if (!chosen) return;
    this.#filters = chosen;
    await this.#filterAnew();
  }

  /** Before the tab is known there is nothing to show. */
  async filterItems(): Promise<void> {
    if (!this.type()) return;
    this.items.set(await this.#map.searchItems(this.#searchQuery, this.#filters, this.type(), this.#mapUserPosition));
  }

  onSearchFocused(): void {
    this.sheet()?.setPosition('top');
  }

  async #firstItems(): Promise<void> {
    const [first = ''] = await this.#map.getTabsName();
    this.type.set(this.state()?.type ?? first);
    if (this.type()) await this.filterItems();
    else this.items.set([]);
  }

  /** A new position only changes the order; here the customer asks for other places. */
  async #filterAnew(): Promise<void> {
    await this.filterItems();
    this.sheet()?.scrollToTop();
  }

  protected positionFound(position: MapUserPosition): void {
    this.#mapUserPosition = position;
    void this.filterItems().catch(() => undefined);
  }

  protected changeType(name: string): void {
    this.type.set(name);
    void this.#filterAnew().catch(() => undefined);
  }

  protected onMapClicked(): void {
    this.sheet()?.setPosition('bottom', true);
  }

  /** While the list is lifted above half its height, the map keeps its size. */
  protected onListPanMove({ current, height }: { current: number; height: number }): void {
    if (current > height / 2) return;
    this.mapBottom.set(current + tabsHeight);
    requestAnimationFrame(() => this.ymap()?.rerenderMap());
  }
}
