import { Component, computed, inject, input } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { formatDateStringDMYHM } from '@app/core/utils/dates';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';

/** Says what has become of the template, and offers to pay a new one regularly. */
@Component({
  selector: 'app-template-created',
  imports: [ButtonBlockComponent, ButtonComponent, SvgIconComponent],
  template: `
    <app-button-block height100 footerShadow buttonText="Продолжить" (buttonClicked)="continue()">
      <section role="status">
        <svg viewBox="0 0 240 160" width="240" height="160" aria-hidden="true">
          <g fill="none" stroke="#cfe6c8" stroke-width="10" stroke-linecap="round">
            <path d="M34 62h58M22 84h196M48 106h150M120 40h74M74 128h70" />
          </g>
          <circle cx="120" cy="84" r="46" fill="#fff" stroke="#e8f3e5" stroke-width="4" />
          <path
            d="m99 85 14 14 29-30"
            fill="none"
            stroke="#489337"
            stroke-width="8"
            stroke-linecap="round"
            stroke-linejoin="round"
          />
          <g fill="#f6c552">
            <path d="M186 14c1 8 3 10 11 11-8 1-10 3-11 11-1-8-3-10-11-11 8-1 10-3 11-11Z" />
            <path d="M46 20c1 5 2 6 7 7-5 1-6 2-7 7-1-5-2-6-7-7 5-1 6-2 7-7Z" />
          </g>
        </svg>
        <h2>Успешно!</h2>
        @if (!planMode()) {
          <p>Шаблон "{{ templateName() }}" сохранён!</p>
        } @else if (canBeRegular()) {
          <p>
            Шаблон запланирован к выполнению!
            @if (date(); as date) {
              <br />Ближайшая дата: {{ date }}
            }
          </p>
        }
        @if (!planMode() && canBeRegular() && id(); as id) {
          <app-button type="tinted" (buttonClicked)="plan(id)">
            <app-svg-icon icon="replay" />
            Сделать регулярным
          </app-button>
        }
      </section>
    </app-button-block>
  `,
  styles: `
    :host {
      display: block;
      height: 100%;
    }
    section {
      display: grid;
      justify-items: center;
      padding: clamp(16px, 9vh, 72px) 16px 32px;
      text-align: center;
    }
    svg {
      max-width: 100%;
      animation: appear 0.2s var(--app-ease);
    }
    @keyframes appear {
      from {
        transform: scale(0);
      }
    }
    h2 {
      margin: 24px 0 4px;
      font: var(--app-type-headline);
    }
    p {
      max-width: 100%;
      margin: 0 0 32px;
      color: var(--app-ink-2);
      font: var(--app-type-body);
      overflow-wrap: anywhere;
      text-wrap: balance;
    }
    app-svg-icon {
      margin-right: 8px;
      transform: scaleX(-1);
      vertical-align: middle;
    }
  `,
})
export class TemplateCreatedComponent {
  readonly #navigation = inject(NavigationService);

  readonly id = input<string>();
  readonly templateName = input<string>();
  /** The date of the plan's next payment. */
  readonly nearestExecutionDate = input<Date>();
  /** A regular payment has been planned; else a payment has been saved. */
  readonly planMode = input(false);
  readonly docType = input<string>();
  /** Handed on to the page of the regular payment. */
  readonly redirect = input<string>();

  protected readonly date = computed(() => formatDateStringDMYHM(this.nearestExecutionDate()));
  protected readonly canBeRegular = computed(() => this.docType() !== 'best2pay_transfer');

  plan(id: string): void {
    void this.#navigation.forward('favourites/plan', { id, redirect: this.redirect() });
  }

  continue(): void {
    // Home lies below the favourites, so that a step back doesn't return to the page of the payment.
    void this.#navigation.backTo('favourites', 'home');
  }
}
