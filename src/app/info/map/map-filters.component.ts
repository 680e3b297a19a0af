import { Component, inject, input, type OnInit, resource } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { FormSelectComponent } from '@app/shared/components/form-select/form-select.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { ModalComponent } from '@app/shared/components/modal/modal.component';
import { MapService } from '../map.service';
import type { MapFilter } from '../map.types';
import { FormCheckboxGroupComponent } from './form-checkbox-group.component';

/** Window that narrows the places on the map: it answers with a `MapFilter`. */
@Component({
  selector: 'app-map-filters',
  imports: [
    ButtonComponent,
    FormCheckboxGroupComponent,
    FormSelectComponent,
    LoadAgainComponent,
    ModalComponent,
    ReactiveFormsModule,
  ],
  template: `
    <app-modal [disabledClasses]="['.services']" (close)="close()">
      <header>
        <h2>Фильтры</h2>
        <button type="button" (click)="reset()">Сбросить</button>
      </header>
      @if (offered.hasValue()) {
        @let lists = offered.value();
        <form [formGroup]="mapFiltersForm">
          <app-form-select formControlName="region" label="Выберите регион" [options]="lists.regions" />
          <app-form-checkbox-group class="services" formControlName="services" [options]="lists.services" />
        </form>
      } @else if (!offered.isLoading()) {
        <app-load-again small (again)="offered.reload()" />
      }
      <app-button padding margin shadow [disabled]="!offered.hasValue()" (buttonClicked)="submit()"
        >Применить</app-button
      >
    </app-modal>
  `,
  styles: `
    header {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: space-between;
      padding: 0 8px 0 16px;
    }
    h2 {
      margin: 0;
      font: var(--app-type-section);
    }
    header button {
      min-height: var(--app-target);
      padding: 0 8px;
      background: none;
      color: var(--app-green-text);
      font: var(--app-type-body);
    }
    :host-context(.md) :is(h2, header button) {
      text-transform: uppercase;
    }
    form {
      display: grid;
      gap: 16px;
      padding: 8px 16px 0;
    }
    /* 320 px are for the rest of the window, and the edges of an iPhone */
    .services {
      max-height: calc(100vh - 320px);
      overflow: hidden auto;
    }
  `,
})
export class MapFiltersComponent implements OnInit {
  readonly #map = inject(MapService);
  readonly #modalController = inject(ModalController);

  readonly filters = input.required<MapFilter>();

  protected readonly offered = resource({
    loader: async () => {
      const [regions, services] = await Promise.all([this.#map.getRegions(), this.#map.getServices()]);
      return { regions, services };
    },
  });
  protected readonly mapFiltersForm = new FormGroup({
    region: new FormControl<string | null>(null),
    services: new FormControl<readonly string[]>([], { nonNullable: true }),
  });

  ngOnInit(): void {
    const { region = null, services } = this.filters();
    this.mapFiltersForm.setValue({ region, services });
  }

  protected reset(): void {
    this.mapFiltersForm.setValue({ region: null, services: [] });
  }

  protected submit(): void {
    void this.#modalController.dismiss(this.mapFiltersForm.getRawValue() satisfies MapFilter);
  }

  protected close(): void {
    void this.#modalController.dismiss();
  }
}
