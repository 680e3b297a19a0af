import { Component, computed } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { isTrue } from '@app/core/utils/values';
import { FormToggleComponent } from '@app/shared/components/form-toggle/form-toggle.component';
import { BaseFieldComponent } from '../engine/base-field.component';

/** A switch on the page. Changing it asks the bank for a recalculation. */
@Component({
  selector: 'app-mobile-checkbox',
  imports: [FormsModule, FormToggleComponent],
  template: `
    <span>
      {{ title() }}
      <!-- Ionic reads the name of a switch only once. -->
      <span class="app-unseen">{{ spokenError() }}</span>
    </span>
    <app-form-toggle [label]="title()" [disabled]="locked()" [ngModel]="isOn()" (ngModelChange)="writeValue($event)" />
  `,
  styles: `
    :host {
      display: flex;
      gap: 12px;
      align-items: center;
      justify-content: space-between;
      min-height: 52px;
      font: var(--app-type-body);
    }
    span {
      min-width: 0;
      overflow-wrap: anywhere;
    }
    app-form-toggle {
      display: flex;
      flex: none;
    }
    :host(.locked) {
      color: var(--app-ink-2);
    }
    :host(.invalid) {
      box-shadow: inset 0 -2px var(--app-red);
    }
  `,
  host: { '[class.invalid]': 'invalid()', '[class.locked]': 'locked()' },
})
export class MobileCheckboxComponent extends BaseFieldComponent {
  protected readonly isOn = computed(() => isTrue(this.value()));

  protected writeValue(on: boolean): void {
    this.write(on);
    this.mps.reCalcSoon();
  }
}
