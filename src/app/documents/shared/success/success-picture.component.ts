import { Component, input } from '@angular/core';
import type { DocumentOutcome } from '../document-flow.types';

export const outcomeTitles: Readonly<Record<DocumentOutcome, string>> = {
  success: 'Успешно!',
  waiting: 'В обработке',
  refused: 'Отказано',
};

/** A banknote and a coin among clouds, with a tick, a clock or a cross. */
@Component({
  selector: 'app-success-picture',
  template: `
    <svg viewBox="0 0 240 180" aria-hidden="true">
      <g fill="#e8f3e5">
        <path d="M34 74a16 16 0 0 1 31-6 12 12 0 0 1 19 10 10 10 0 0 1-3 19H38a12 12 0 0 1-4-23Z" />
        <path d="M160 50a13 13 0 0 1 25-4 10 10 0 0 1 16 8 8 8 0 0 1-3 16h-35a10 10 0 0 1-3-20Z" />
      </g>
      <g transform="rotate(-8 118 108)">
        <rect x="46" y="72" width="136" height="76" rx="10" fill="#3e7e2f" />
        <rect x="46" y="68" width="136" height="74" rx="10" fill="#7fbb6f" />
        <rect x="55" y="77" width="118" height="56" rx="6" fill="none" stroke="#e8f3e5" stroke-width="2" />
        <circle cx="114" cy="105" r="17" fill="#e8f3e5" />
        <path d="M68 96v18M160 96v18" stroke="#e8f3e5" stroke-width="4" stroke-linecap="round" />
      </g>
      <circle cx="62" cy="132" r="27" fill="#d99a2b" />
      <circle cx="62" cy="129" r="27" fill="#f6c552" />
      <circle cx="62" cy="129" r="20" fill="none" stroke="#d99a2b" stroke-width="2" />
      <text x="62" y="138" text-anchor="middle" fill="#8a5a0c">₽</text>
      <circle cx="178" cy="120" r="31" fill="#fff" />
      <circle class="mark" cx="178" cy="120" r="26" />
      <path class="sign" [attr.d]="signs[outcome()]" />
      @if (outcome() === 'success') {
        <g fill="#f6c552">
          <path d="M112 26c1 8 3 10 11 11-8 1-10 3-11 11-1-8-3-10-11-11 8-1 10-3 11-11Z" />
          <path d="M214 88c1 5 2 6 7 7-5 1-6 2-7 7-1-5-2-6-7-7 5-1 6-2 7-7Z" />
        </g>
        <path fill="#58dac3" d="M26 40c1 5 2 6 7 7-5 1-6 2-7 7-1-5-2-6-7-7 5-1 6-2 7-7Z" />
      }
    </svg>
  `,
  styles: `
    svg {
      display: block;
      width: var(--picture, 240px);
      max-width: 100%;
      height: auto;
    }
    text {
      font: 700 25px var(--app-font);
    }
    .mark {
      fill: #58dac3;
    }
    .sign {
      fill: none;
      stroke: #0f3d33;
      stroke-width: 5px;
      stroke-linecap: round;
      stroke-linejoin: round;
    }
    :host(.waiting) .mark {
      fill: var(--app-blade);
    }
    :host(.waiting) .sign {
      stroke: #26323f;
    }
    /* still being asked: the clock runs */
    :host(.busy) .sign {
      transform-origin: 178px 120px;
      animation: turn 4s linear infinite;
    }
    @keyframes turn {
      to {
        transform: rotate(1turn);
      }
    }
    :host(.refused) .mark {
      fill: var(--app-red);
    }
    :host(.refused) .sign {
      stroke: #fff;
    }
  `,
  host: { '[class]': 'outcome()' },
})
export class SuccessPictureComponent {
  readonly outcome = input<DocumentOutcome>('success');

  protected readonly signs: Record<DocumentOutcome, string> = {
    success: 'm166 121 8 8 16-17',
    waiting: 'M178 104v16l10 7',
    refused: 'm168 110 20 20m0-20-20 20',
  };
}
