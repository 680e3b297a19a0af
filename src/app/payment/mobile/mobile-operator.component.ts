import { Component, inject, input } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { pathSegment } from '@app/core/navigation/path-segment';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { type MobileOperator, MobilePaymentService } from '../mobile-payment.service';

/** The operator of the phone that is topped up. A tap leads to the list of operators. */
@Component({
  selector: 'app-mobile-operator-component',
  imports: [SvgIconComponent],
  template: `
    <button type="button" (click)="selectOperator()">
      <span class="disc">
        @if (item().image; as image) {
          <img [src]="image" alt="" />
        }
      </span>
      <span class="name">{{ item().name || 'Оператор' }}</span>
      <app-svg-icon icon="arrow" />
    </button>
  `,
  styles: `
    button {
      --icon-size: 20px;

      display: flex;
      gap: 12px;
      align-items: center;
      width: calc(100% - 64px);
      min-height: 72px;
      margin: 0 32px;
      padding: 12px 16px;
      border: 0;
      border-radius: 10px;
      background: var(--app-paper);
      box-shadow: var(--app-shadow-card);
      color: var(--app-ink);
      font: var(--app-type-title);
      text-align: start;
      cursor: pointer;
    }
    .disc {
      display: grid;
      flex: none;
      place-items: center;
      width: 40px;
      height: 40px;
      border-radius: 50%;
      background: var(--app-green-tint);
    }
    img {
      width: 24px;
      height: 24px;
      object-fit: contain;
    }
    .name {
      flex: 1;
      min-width: 0;
      overflow-wrap: anywhere;
    }
    app-svg-icon {
      color: var(--app-ink-3);
    }
  `,
})
export class MobileOperatorComponent {
  readonly #mobile = inject(MobilePaymentService);
  readonly #navigation = inject(NavigationService);

  readonly item = input.required<MobileOperator>();

  selectOperator(): void {
    const group = this.#mobile.group?.link ?? 'all';
    const state = { group, name: 'Список операторов', mobile: true };
    void this.#navigation.forward(`terminal/${pathSegment(group)}`, state, { animationDirection: 'back' });
  }
}
