import { Component, computed, input, output } from '@angular/core';
import type { PaymentFormField } from '@app/documents/payment-form.types';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { BoundControl } from './bound-control';
import { type OptionValue, optionsOf, sortOptions } from './options';

/** Any number of options of a list, shown as chips. The list itself opens in the step editor. */
@Component({
  selector: 'app-form-multipick',
  imports: [SvgIconComponent],
  template: `
    <button type="button" class="open" [attr.aria-describedby]="describedBy()" (click)="buttonClicked.emit()">
      @if (field().icon; as icon) {
        <app-svg-icon [icon]="icon" />
      }
      {{ field().title() }}
      <app-svg-icon class="caret" icon="select" />
    </button>
    @if (pickedItems().length) {
      <ul>
        @for (item of pickedItems(); track item.value) {
          <li>
            {{ item.caption }}
            <button type="button" [attr.aria-label]="'Убрать: ' + item.caption" (click)="unpickItem(item.value!)">
              <app-svg-icon icon="close" />
            </button>
          </li>
        }
      </ul>
    }
  `,
  styleUrl: './form-multipick.component.css',
})
export class FormMultipickComponent extends BoundControl<OptionValue[]> {
  readonly field = input.required<PaymentFormField>();
  readonly buttonClicked = output<void>();

  readonly pickedItems = computed(() => {
    const picked = optionsOf(this.field()).filter((option) => this.#picked().includes(option.value!));
    return sortOptions(picked, this.field().optionsSorting);
  });
  readonly #picked = computed(() => (this.held() as OptionValue[] | null) ?? []);

  protected unpickItem(value: OptionValue): void {
    this.reportTouch();
    this.send(this.#picked().filter((other) => other !== value));
  }
}
