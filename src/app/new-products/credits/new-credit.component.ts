import { Component, inject, input } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { presence } from '@app/shared/components/page/inputs';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';

/** The picture and name of a credit, in a list or, larger, on a slide. */
@Component({
  selector: 'app-new-credit',
  imports: [SvgIconComponent],
  template: `
    @if (image()) {
      <img [src]="apiUrl + image()" [alt]="title()" />
    } @else {
      <app-svg-icon icon="cart" />
    }
    <span>{{ title() }}</span>
  `,
  styles: `
    :host {
      display: block;
      overflow: hidden;
      border-radius: var(--app-radius-m);
      background: var(--app-paper);
      color: var(--app-ink);
      font: var(--app-type-title);
      text-align: start;
    }
    img,
    app-svg-icon {
      width: 100%;
      height: 120px;
      background: var(--app-green-tint);
      object-fit: cover;
    }
    app-svg-icon {
      --icon-size: 40px;
      display: grid;
      place-items: center;
      color: var(--app-green);
    }
    img {
      display: block;
    }
    span {
      display: block;
      padding: 12px 16px;
    }
    :host(.slide) img,
    :host(.slide) app-svg-icon {
      height: 160px;
    }
  `,
  host: { '[class.slide]': 'sliderMode()' },
})
export class NewCreditComponent {
  protected readonly apiUrl = inject(ApiService).API_URL;

  readonly title = input('');
  /** Relative to the API address. */
  readonly image = input<string>();
  readonly sliderMode = input(false, { transform: presence });
}
