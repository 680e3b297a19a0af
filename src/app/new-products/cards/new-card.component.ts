import { Component, computed, inject, input } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { defaultOn } from '@app/shared/components/page/inputs';
import { MoneyPipe } from '@app/shared/pipes/money.pipe';
import { currencyOf } from '../shared/currency-of';
import type { NewCardProduct } from './card.types';

/** The picture of a card, with its name and price in front of it where it is one among many. */
@Component({
  selector: 'app-new-card',
  imports: [MoneyPipe],
  template: `
    <img alt="" [src]="image()" [class.behind]="showInfo()" />
    @if (showInfo()) {
      <span class="info">
        <span class="caption">{{ card().caption }}</span>
        <span>
          <small>Обслуживание в год</small>
          {{ card().openAmount | money: card().currCode }}
        </span>
        <span>
          <small>Валюта</small>
          {{ currency() }}
        </span>
      </span>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: grid;
      overflow: clip;
      border-radius: 14px;
      background: var(--app-canopy);
      text-align: start;
      aspect-ratio: 1.6;
    }
    img {
      position: absolute;
      width: 100%;
      height: 100%;
      object-fit: cover;
    }
    .behind {
      filter: blur(6px) brightness(0.7);
      transform: scale(1.1);
    }
    .info {
      position: relative;
      display: grid;
      grid-template: 1fr auto / 1fr auto;
      gap: 12px;
      padding: 20px;
      color: #fff;
      font: var(--app-type-title);
    }
    .caption {
      grid-column: span 2;
      font: var(--app-type-headline);
    }
    small {
      display: block;
      font: var(--app-type-note);
    }
  `,
})
export class NewCardComponent {
  readonly #api = inject(ApiService);

  readonly card = input.required<NewCardProduct>();
  readonly showInfo = input(true, { transform: defaultOn });

  protected readonly currency = computed(() => currencyOf(this.card()));
  protected readonly image = computed(() => `${this.#api.API_URL}${this.card().image ?? ''}`);
}
