import { Component, computed, input } from '@angular/core';

/** The small spinner of a part that loads by itself. */
@Component({
  selector: 'app-loader',
  template: `
    <svg class="app-busy" viewBox="0 0 20 20" role="img" aria-label="Загрузка">
      @for (blade of blades; track blade) {
        <rect
          x="9.1"
          width="1.8"
          height="5.6"
          rx="0.9"
          [attr.transform]="'rotate(' + blade * 30 + ' 10 10)'"
          [style.animation-delay.ms]="(blade * 1000) / 12 - 1000"
        />
      }
    </svg>
  `,
  styles: `
    :host {
      position: absolute;
      inset: 0;
      z-index: 150;
      display: grid;
      place-items: center;
      color: var(--app-blade);
    }
    :host(.relative) {
      position: relative;
      inset: auto;
      padding-top: 10px;
    }
    :host(.dark) {
      color: #fff;
    }
    svg {
      width: var(--loader-size, 20px);
      height: var(--loader-size, 20px);
      fill: currentColor;
    }
    rect {
      animation: fade 1s linear infinite;
    }
    @keyframes fade {
      from {
        opacity: 1;
      }
      to {
        opacity: 0.2;
      }
    }
  `,
  host: { '[class.dark]': 'dark()', '[class.relative]': 'relative()' },
})
export class LoaderComponent {
  /** White blades, for coloured surfaces. */
  readonly darkmode = input<true | ''>();
  /** In the flow, a little below its place, instead of centred over the whole container. */
  readonly relative = input(false);

  protected readonly dark = computed(() => this.darkmode() !== undefined);
  protected readonly blades = Array.from({ length: 12 }, (_, index) => index);
}
