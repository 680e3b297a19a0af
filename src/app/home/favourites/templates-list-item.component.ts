import { Component, computed, input } from '@angular/core';
import { formatLongDate, revertFormatDateDMY } from '@app/core/utils/dates';
import type { PaymentTemplate } from '@app/documents/templates.types';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { templateBadges } from '../template-badges';
import { TemplateIconPipe } from '../templates-slider/template-icon.pipe';

/** One favourite as a row. What its host puts into it stands at the end. */
@Component({
  selector: 'app-templates-list-item',
  imports: [SvgIconComponent, TemplateIconPipe],
  template: `
    @let one = template();
    <span class="picture">
      @if (one.image) {
        <img [src]="one.image" alt="" />
      } @else {
        <app-svg-icon [icon]="one.docType | templateIcon: 'mini'" />
      }
      @if (badges[one.status]; as badge) {
        <span class="badge" [class.error]="one.status === 'error'">
          <app-svg-icon role="img" [icon]="badge.icon" [attr.aria-label]="badge.name" />
        </span>
      }
    </span>
    <span class="texts">
      <span class="title">{{ one.name }}</span>
      @if (subtitle(); as subtitle) {
        <span class="subtitle">{{ subtitle }}</span>
      }
    </span>
    <ng-content />
  `,
  styleUrl: './templates-list-item.component.css',
})
export class TemplatesListItemComponent {
  readonly template = input.required<PaymentTemplate>();

  protected readonly badges = templateBadges;
  protected readonly subtitle = computed(() => {
    const { status, nearestExecutionDate } = this.template();
    if (status === 'error') return 'Автоплатёж приостановлен';
    if (status !== 'planed' || !nearestExecutionDate) return undefined;
    return `Ближайший платёж: ${formatLongDate(revertFormatDateDMY(nearestExecutionDate, '-'), false)}`;
  });
}
