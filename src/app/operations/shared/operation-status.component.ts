import { booleanAttribute, Component, computed, input } from '@angular/core';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import type { Operation } from '../operations.types';
import { OperationStatusIconPipe } from './operation-status-icon.pipe';

const names: Readonly<Partial<Record<string, string>>> = {
  'operation-success': 'Исполнено',
  'operation-processing': 'В обработке',
  'operation-error': 'Отклонено',
};

/** Whether an operation went through: an icon with a name, or the word, with the icon if there is one. */
@Component({
  selector: 'app-operation-status',
  imports: [SvgIconComponent],
  template: `
    @let icon = this.icon();
    @if (inWords()) {
      @if (icon) {
        <app-svg-icon [icon]="icon" />
      }
      {{ name() }}
    } @else if (icon) {
      <app-svg-icon role="img" [icon]="icon" [attr.aria-label]="name()" />
    }
  `,
  styles: `
    :host {
      --icon-size: 13px;

      display: inline-flex;
      flex: none;
      gap: 4px;
      align-items: center;
    }
    :host(.refused) {
      color: var(--app-red);
    }
  `,
  host: { '[class.refused]': "icon() === 'operation-error'" },
})
export class OperationStatusComponent {
  readonly operation = input.required<Operation>();
  readonly inWords = input(false, { transform: booleanAttribute });

  protected readonly icon = computed(() => new OperationStatusIconPipe().transform(this.operation()));
  /** In the bank's words where it tells them. */
  protected readonly name = computed(() => this.operation().stateName || names[this.icon() ?? '']);
}
