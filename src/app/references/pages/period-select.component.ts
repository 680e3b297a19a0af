import { Component, computed, input, output, signal } from '@angular/core';
import { IonPopover } from '@ionic/angular/ion-popover';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { type DcPeriodCode, periods } from './dc-periods';

/** The period of a list. It opens below its field, and one tap chooses. */
@Component({
  selector: 'app-period-select',
  imports: [IonPopover, SvgIconComponent],
  template: `
    <div #field class="field labelled raised" [class.focused]="opened()">
      <span class="label" aria-hidden="true">Период</span>
      <button
        type="button"
        class="value"
        aria-haspopup="menu"
        [attr.aria-label]="'Период: ' + caption()"
        (click)="opened.set(true)"
      >
        <span>{{ caption() }}</span>
      </button>
      <app-svg-icon class="arrow" icon="select" />
    </div>
    <ion-popover
      size="cover"
      dismissOnSelect
      [arrow]="false"
      [isOpen]="opened()"
      [event]="{ target: field }"
      (didDismiss)="opened.set(false)"
    >
      <ng-template>
        <div class="menu" role="menu" aria-label="Период">
          @for (period of periods; track period.value) {
            <button
              type="button"
              role="menuitemradio"
              [attr.aria-checked]="period.value === value()"
              (click)="chosen.emit(period.value)"
            >
              {{ period.caption }}
              @if (period.value === value()) {
                <app-svg-icon icon="success" />
              }
            </button>
          }
        </div>
      </ng-template>
    </ion-popover>
  `,
  styleUrls: [
    '../../shared/components/form-input/field.css',
    '../../shared/components/form-select/form-select.component.css',
    './period-select.component.css',
  ],
})
export class PeriodSelectComponent {
  readonly value = input.required<DcPeriodCode>();
  readonly chosen = output<DcPeriodCode>();

  protected readonly opened = signal(false);
  protected readonly periods = periods;
  protected readonly caption = computed(() => periods.find(({ value }) => value === this.value())?.caption);
}
