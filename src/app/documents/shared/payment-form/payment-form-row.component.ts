import { Component, computed, input, output } from '@angular/core';
import type { PaymentFormField } from '@app/documents/payment-form.types';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { BoundControl } from './bound-control';
import { shownText } from './shown-text';

let count = 0;

/** A field as the form's column shows it: whole texts to read, and to tap for the step editor. */
@Component({
  selector: 'app-payment-form-row',
  imports: [SvgIconComponent],
  template: `
    @let field = this.field();
    <div
      class="field labelled"
      [class.raised]="text()"
      [class.fixed]="field.fakeDsbl()"
      [class.invalid]="wrong()"
      [class.dark]="darkmode()"
      [class.with-icon]="icon() || camera() || wrong()"
    >
      <button
        type="button"
        class="open"
        [disabled]="field.fakeDsbl()"
        [attr.aria-label]="field.title() + ': ' + text()"
        [attr.aria-describedby]="describedBy() ?? (wrong() && !camera() ? id : null)"
      >
        <span class="label">{{ field.title() }}</span>&ngsp;
        @if (text()) {
          <span class="value">{{ text() }}</span>
        }
      </button>
      @if (camera()) {
        <button
          class="icon"
          type="button"
          aria-label="Сканировать карту"
          [class.white]="field.cardScan === 'white'"
          (click)="scan.emit(); $event.stopPropagation()"
        >
          <app-svg-icon icon="camera" />
        </button>
      } @else if (wrong()) {
        <span class="icon mark" role="img" aria-label="Ошибка" aria-hidden="true" [id]="id"
          ><app-svg-icon icon="error"
        /></span>
      } @else if (icon(); as name) {
        <span class="icon"><app-svg-icon [icon]="name" /></span>
      }
    </div>
  `,
  styleUrls: ['../../../shared/components/form-input/field.css', './payment-form-row.component.css'],
})
export class PaymentFormRowComponent extends BoundControl<never> {
  readonly field = input.required<PaymentFormField>();
  readonly darkmode = input(false);
  /** Whether cards can be scanned at all. */
  readonly scanner = input(false);
  /** The camera was tapped. */
  readonly scan = output<void>();

  /** Of the mark, which is told with the field, and not once more behind it. */
  protected readonly id = `payment-form-row-${++count}`;
  /** A row that is only ever read gets a dash: its caption alone would look like a value. */
  protected readonly text = computed(() => {
    const field = this.field();
    return shownText(field, this.held()) || (field.fakeDsbl() && field.onlyMainForm() ? '—' : '');
  });
  /** What stays empty until something else is filled in is no mistake of the customer. */
  protected readonly wrong = computed(() => this.invalid() && (!!this.held() || !this.field().fakeDsbl()));
  protected readonly camera = computed(() => this.scanner() && !!this.field().cardScan);
  protected readonly icon = computed(() => {
    const field = this.field();
    return field.type === 'select' && !field.fakeDsbl() ? 'select' : field.icon;
  });
}
