import {
  booleanAttribute,
  Component,
  type ElementRef,
  forwardRef,
  input,
  linkedSignal,
  output,
  viewChild,
} from '@angular/core';
import { NG_VALUE_ACCESSOR, type AbstractControl } from '@angular/forms';
import { openOutside } from '@app/platform/browser';
import { presence } from '../page/inputs';
import { SvgIconComponent } from '../svg-icon/svg-icon.component';
import { ValueAccessor } from '../value-accessor';

/** A checkbox with a text beside it. With a `url` the text is a link that opens in the system browser. */
@Component({
  selector: 'app-form-checkbox',
  imports: [SvgIconComponent],
  templateUrl: './form-checkbox.component.html',
  styleUrl: './form-checkbox.component.css',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => FormCheckboxComponent), multi: true }],
})
export class FormCheckboxComponent extends ValueAccessor<boolean> {
  readonly option = input<string>();
  /** The name for screen readers, where the box has no text of its own. */
  readonly label = input<string>();
  readonly url = input<string | null>();
  /** Puts a value into the box without telling the form. */
  readonly booleanValue = input<boolean>();
  readonly darkmode = input(false, { transform: booleanAttribute });
  readonly grayMode = input(false, { transform: presence });
  readonly grayStrokeMode = input(false, { transform: presence });
  readonly circle = input(false, { transform: booleanAttribute });
  /** The only way to switch the box off: a disabled form value leaves it usable. */
  readonly isDisabled = input(false, { transform: booleanAttribute });
  /** A further form value that receives every new state. */
  readonly control = input<AbstractControl | null>();

  readonly checked = output<boolean>();

  protected readonly value = linkedSignal(() => !!this.booleanValue());
  protected readonly boxRef = viewChild<ElementRef<HTMLInputElement>>('box');

  writeValue(value: unknown): void {
    this.value.set(!!value);
    // Set directly: when the form undoes a tick at once, the binding sees no change and the box would stay ticked.
    const box = this.boxRef()?.nativeElement;
    if (box) box.checked = !!value;
  }

  protected onChange(value: boolean): void {
    this.value.set(value);
    this.reportTouch();
    this.reportChange(value);
    this.control()?.setValue(value);
    this.checked.emit(value);
  }

  protected goUrl(event: Event): void {
    const url = this.url();
    if (!url) return;
    event.preventDefault();
    void openOutside(url);
  }
}
