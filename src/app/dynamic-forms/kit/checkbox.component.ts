import { Component, input, linkedSignal, output } from '@angular/core';
import { openOutside } from '@app/platform/browser';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { TranslatePipe } from '../engine/translate';

/** A box to tick that belongs to no form. */
@Component({
  selector: 'app-checkbox',
  imports: [SvgIconComponent, TranslatePipe],
  template: `
    <label [class.disabled]="disabled()" [class.all]="all()" [style.padding-block.px]="padding()">
      <input
        #box
        type="checkbox"
        [attr.name]="name()"
        [attr.value]="value()"
        [checked]="ticked()"
        [disabled]="disabled()"
        [attr.aria-invalid]="invalid() || null"
        (change)="ticked.set(box.checked); checkboxChange.emit(box.checked)"
      />
      <span class="box"><app-svg-icon icon="check" /></span>
      @if (url(); as address) {
        <a target="_blank" [href]="address" (click)="open($event, address)">{{ label() | translate }}</a>
      } @else {
        <span class="text" [class.active]="ticked()">{{ label() | translate }}</span>
      }
    </label>
  `,
  styleUrls: ['../../shared/components/form-checkbox/form-checkbox.component.css', './choice.css'],
})
export class CheckboxComponent {
  readonly value = input<string>();
  readonly name = input<string>();
  readonly chosen = input<boolean | undefined>(false);
  readonly disabled = input(false);
  readonly invalid = input(false);
  /** It stands for all the boxes below it. */
  readonly all = input<boolean | undefined>(false);
  readonly url = input<string>();
  readonly label = input<string>();
  readonly padding = input(0);

  readonly checkboxChange = output<boolean>();

  protected readonly ticked = linkedSignal(() => !!this.chosen());

  protected open(event: Event, address: string): void {
    event.preventDefault();
    void openOutside(address);
  }
}
