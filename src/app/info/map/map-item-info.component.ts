import { Component, computed, inject, input } from '@angular/core';
import { ActionSheetController, ModalController } from '@app/core/navigation/overlay-controllers';
import { ModalComponent } from '@app/shared/components/modal/modal.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { positionOf } from '../distance';
import type { MapItem } from '../map.types';
import { CallLinkComponent } from '../shared/call-link.component';
import { DistancePipe } from './distance.pipe';
import { openNavigator } from './open-navigator';

/** Window with everything about one office or machine. */
@Component({
  selector: 'app-map-item-info',
  imports: [CallLinkComponent, DistancePipe, ModalComponent, SvgIconComponent],
  template: `
    <app-modal (close)="close()">
      @let place = item();
      <header>
        <div>
          <h2>{{ place.objname }}</h2>
          <p>{{ place.addr }}</p>
          @if (place.distance; as distance) {
            <p class="far"><app-svg-icon icon="pointer" />{{ distance | distance }}</p>
          }
        </div>
        @if (isOnMap()) {
          <button type="button" aria-label="Проложить маршрут" (click)="openNavigator()">
            <app-svg-icon icon="arrow-right" />
          </button>
        }
      </header>
      <dl>
        @if (place.worktime) {
          <div>
            <dt>Часы работы</dt>
            <dd>{{ place.worktime }}</dd>
          </div>
        }
        @if (place.phone) {
          <div class="call">
            <div>
              <dt>Телефон</dt>
              <dd>{{ place.phone }}</dd>
            </div>
            <app-call-link icon="phone-call" label="Позвонить" [href]="'tel:' + place.phone" />
          </div>
        }
        @if (place.services?.length) {
          <div>
            <dt>Услуги</dt>
            @for (service of place.services; track service) {
              <dd>{{ service }}</dd>
            }
          </div>
        }
      </dl>
    </app-modal>
  `,
  styles: `
    :host {
      overflow-wrap: anywhere;
    }
    header,
    .call {
      display: flex;
      gap: 12px;
      justify-content: space-between;
    }
    header {
      padding: 12px 16px 24px;
    }
    h2 {
      margin: 0 0 4px;
      font: var(--app-type-section);
    }
    p {
      margin: 0;
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
    .far {
      --icon-size: 20px;

      display: flex;
      gap: 4px;
      align-items: center;
      margin-top: 6px;
    }
    button {
      display: grid;
      flex: none;
      place-items: center;
      width: 52px;
      height: 52px;
      padding: 0;
      border-radius: 50%;
      background: var(--app-button-shade), var(--app-green);
      box-shadow: var(--app-shadow-button);
      color: #fff;
    }
    dl {
      display: grid;
      gap: 20px;
      margin: 0;
      padding: 0 16px calc(32px + var(--app-home));
    }
    dt {
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
    dd {
      margin: 0;
      font: var(--app-type-body);
    }
    .call {
      align-items: center;
    }
  `,
})
export class MapItemInfoComponent {
  readonly #actionSheets = inject(ActionSheetController);
  readonly #modalController = inject(ModalController);

  readonly item = input.required<MapItem>();

  protected readonly isOnMap = computed(() => !!positionOf(this.item()));

  protected openNavigator(): void {
    void openNavigator(this.item(), this.#actionSheets);
  }

  protected close(): void {
    void this.#modalController.dismiss();
  }
}
