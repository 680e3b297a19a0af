import { Component, computed, effect, input, output } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import type { PaymentFormField } from '@app/documents/payment-form.types';
import { FormInputComponent } from '@app/shared/components/form-input/form-input.component';
import { BoundControl } from './bound-control';
import { shownText } from './shown-text';

/** A field as the form's column shows it: a line to read, and to tap for the step editor. */
@Component({
  selector: 'app-payment-form-row',
  imports: [ReactiveFormsModule, FormInputComponent],
  template: `
    @let field = this.field();
    @let paragraph = field.type === 'textarea';
    <app-form-input
      [formControl]="shown"
      [label]="field.title()"
      [type]="field.type === 'password' ? 'password' : 'text'"
      [darkmode]="darkmode()"
      [cardScan]="camera() ? field.cardScan : undefined"
      [icon]="field.type === 'select' && !field.fakeDsbl() ? 'select' : field.icon"
      [invalid]="invalid()"
      [fakeDisabled]="field.fakeDsbl()"
      [textarea]="paragraph"
      [fakedTextarea]="paragraph"
      [canFocus]="false"
      (scanStart)="scan.emit()"
    />
  `,
  styles: `
    :host {
      display: block;
      cursor: pointer;
      -webkit-tap-highlight-color: transparent;
    }
    /* The editor gives the focus back here. After typing on glass the browser would mark it as for a keyboard. */
    @media (hover: none) {
      :host(:focus-visible) {
        box-shadow: none;
      }
    }
  `,
  host: {
    role: 'button',
    '[attr.tabindex]': 'field().fakeDsbl() ? -1 : 0',
    '[attr.aria-disabled]': 'field().fakeDsbl()',
    '[attr.aria-label]': 'field().title() + ": " + text()',
  },
})
export class PaymentFormRowComponent extends BoundControl<never> {
  readonly field = input.required<PaymentFormField>();
  readonly darkmode = input(false);
  /** Whether cards can be scanned at all. */
  readonly camera = input(false);
  /** The camera was tapped. */
  readonly scan = output<void>();

  protected readonly text = computed(() => shownText(this.field(), this.held()));
  protected readonly shown = new FormControl('');

  constructor() {
    super();
    effect(() => this.shown.setValue(this.text()));
    effect(() => (this.field().fakeDsbl() ? this.shown.disable() : this.shown.enable()));
  }
}
