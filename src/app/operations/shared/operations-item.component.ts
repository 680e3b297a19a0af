import { Component, computed, input } from '@angular/core';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { CardNumberPipe } from '@app/shared/pipes/card-number.pipe';
import type { Operation } from '../operations.types';
import { OperationAmountComponent } from './operation-amount.component';
import { OperationStatusComponent } from './operation-status.component';

/** One row of the history. */
@Component({
  selector: 'app-operations-item',
  imports: [OperationAmountComponent, OperationStatusComponent, SvgIconComponent],
  template: `
    @let one = operation();
    @if (one.image; as image) {
      @if (image.image) {
        <img [src]="image.image" alt="" loading="lazy" />
      } @else {
        <app-svg-icon [icon]="image.icon" [style.color]="image.color" />
      }
    } @else if (one.isSBP) {
      <app-svg-icon icon="sbp" />
    }
    <div class="texts">
      <div class="line">
        <span class="when">{{ when() }}</span>
        <app-operation-amount class="app-num" [operation]="one" />
        <!-- often the word stands below -->
        <app-operation-status
          [operation]="one"
          [attr.aria-hidden]="(one.statusString && one.statusString === one.stateName) || null"
        />
      </div>
      <div class="line named">
        <span class="name">{{ one.name }}</span>
        <span class="about">{{ one.subcategory && one.subcategoryName }} {{ one.statusString }}</span>
      </div>
    </div>
  `,
  styleUrl: './operations-item.component.css',
})
export class OperationsItemComponent {
  readonly operation = input.required<Operation>();

  /** "09:30, Зарплатная, *4471" */
  protected readonly when = computed(() => {
    const { date, product, hideTitle, docType } = this.operation();
    const shown = hideTitle ? undefined : product;
    // The last figures of a credit's account say nothing.
    const number = docType === 'request_repayment_credit' ? '' : new CardNumberPipe().transform(shown?.number);
    return [date.displayTime, shown?.name || shown?.info, number].filter(Boolean).join(', ');
  });
}
