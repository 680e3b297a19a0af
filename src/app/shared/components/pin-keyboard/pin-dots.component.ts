import { Component, computed, inject, input } from '@angular/core';
import { AtWork } from '@app/core/loader/at-work';

/** How much of a PIN has been typed. While the app is at work, the dots breathe. */
@Component({
  selector: 'app-pin-dots',
  template: `
    @for (place of places(); track place) {
      <i [class.on]="place < typed()"></i>
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: 20px;
      justify-content: center;
      height: 14px;
    }
    i {
      width: 14px;
      height: 14px;
      border-radius: 50%;
      box-shadow: inset 0 0 0 1.5px #9ca9a1;
      transition: background var(--app-fast);
    }
    :host([aria-busy]) i {
      animation: breathe 0.6s ease-in-out infinite alternate;
    }
    @keyframes breathe {
      to {
        opacity: 0.35;
      }
    }
    .on {
      background: var(--app-green);
      box-shadow: none;
      transition: none;
    }
  `,
  host: {
    class: 'app-busy',
    role: 'img',
    '[attr.aria-busy]': 'working() || null',
    '[attr.aria-label]': "'Введено цифр: ' + typed()",
  },
})
export class PinDotsComponent {
  /** The most digits that the PIN can have. */
  readonly slots = input.required<number>();
  readonly typed = input.required<number>();

  protected readonly working = inject(AtWork).isOn;
  protected readonly places = computed(() => [...Array(this.slots()).keys()]);
}
