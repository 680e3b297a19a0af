import { afterNextRender, Component, inject, Injector, input, output } from '@angular/core';
import { openOutside } from '@app/platform/browser';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { TranslatePipe } from './translate';

/** A checkbox outside any form: its parent sets its state. */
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
        [checked]="chosen()"
        [disabled]="disabled()"
        (change)="change(box)"
      />
      <span class="box"><app-svg-icon icon="check" /></span>
      @if (url(); as address) {
        <a target="_blank" [href]="address" (click)="open($event, address)">{{ label() | translate }}</a>
      } @else {
        <span class="text" [class.active]="chosen()">{{ label() | translate }}</span>
      }
    </label>
  `,
  styleUrls: ['../../app/shared/components/form-checkbox/form-checkbox.component.css', './choice.css'],
})
export class CheckboxComponent {
  readonly #injector = inject(Injector);

  readonly value = input<string>();
  readonly name = input<string>();
  readonly chosen = input<boolean | undefined>(false);
  readonly disabled = input(false);
  /** The "select all" box for those below it. */
  readonly all = input<boolean | undefined>(false);
  readonly url = input<string>();
  readonly label = input<string>();
  readonly padding = input(0);

  readonly checkboxChange = output<boolean>();

  /** The browser ticks the box by itself, so a tick that the parent refuses has to be undone by hand. */
  protected change(box: HTMLInputElement): void {
    this.checkboxChange.emit(box.checked);
    afterNextRender(() => (box.checked = !!this.chosen()), { injector: this.#injector });
  }

  protected open(event: Event, address: string): void {
    event.preventDefault();
    void openOutside(address);
  }
}
