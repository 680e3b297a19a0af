import { Component, effect, type ElementRef, inject, input, signal, viewChild } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { UserDataService } from '@app/core/customer/user-data.service';
import { controlSignals } from '@app/core/forms/control-signals';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { FormInputComponent } from '@app/shared/components/form-input/form-input.component';
import { ModalComponent } from '@app/shared/components/modal/modal.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';

type SavedType = 'xls' | 'csv' | 'pdf';

export interface ExportChoice {
  caption: string;
  type: SavedType | 'email';
}

/** The bank calls the same file "xls" to save and "excel" to send. */
export type OperationsExportResult =
  { mode: 'save'; type: SavedType } | { mode: 'send'; type: 'excel' | 'csv'; email: string };

/** Window that asks how a list of operations is to leave the app; answers with an `OperationsExportResult`. */
@Component({
  selector: 'app-operations-export',
  imports: [ButtonComponent, FormInputComponent, ModalComponent, ReactiveFormsModule, SvgIconComponent],
  template: `
    <app-modal noHeightAdjust (close)="close()">
      @if (isEmail()) {
        <form [formGroup]="emailFormGroup" (submit)="onEmailSubmit()">
          <h2 #step tabindex="-1">Тип файла</h2>
          @for (radio of emailRadios; track radio.value) {
            <label>
              <input type="radio" formControlName="file" [value]="radio.value" />
              <span class="box"><app-svg-icon icon="check-small" /></span>
              <span class="text">{{ radio.option }}</span>
            </label>
          }
          <app-form-input formControlName="email" type="email" label="Адрес электронной почты" />
        </form>
        <app-button padding margin shadow [disabled]="!form.valid()" (buttonClicked)="onEmailSubmit()">
          Отправить операции
        </app-button>
      } @else {
        @for (choice of modalButtons(); track choice.type) {
          <button type="button" (click)="onButtonClick(choice.type)">{{ choice.caption }}</button>
        }
      }
    </app-modal>
  `,
  // A radio button looks like the app's checkbox.
  styleUrls: ['../../shared/components/form-checkbox/form-checkbox.component.css', './sheet-menu.css'],
  styles: `
    form {
      padding: 0 16px;
    }
    h2 {
      margin: 0 0 8px;
      font: var(--app-type-section);
    }
  `,
})
export class OperationsExportComponent {
  readonly #modalController = inject(ModalController);
  readonly #userData = inject(UserDataService);
  protected readonly step = viewChild<ElementRef<HTMLElement>>('step');

  readonly modalButtons = input<readonly ExportChoice[]>([
    { caption: 'Операции в Excel', type: 'xls' },
    { caption: 'Операции в CSV', type: 'csv' },
    { caption: 'Отправить операции на почту', type: 'email' },
  ]);

  protected readonly emailRadios = [
    { value: 'excel', option: 'Excel' },
    { value: 'csv', option: 'CSV' },
  ] as const;
  protected readonly isEmail = signal(false);
  protected readonly emailFormGroup = new FormGroup({
    file: new FormControl<'excel' | 'csv' | null>(null, Validators.required),
    email: new FormControl('', { nonNullable: true, validators: Validators.required }),
  });
  protected readonly form = controlSignals(this.emailFormGroup);

  constructor() {
    // The button that led there has gone, and the focus with it.
    effect(() => this.step()?.nativeElement.focus());
  }

  protected onButtonClick(type: ExportChoice['type']): void {
    if (type === 'email') void this.openEmailForm();
    else this.#answer({ mode: 'save', type });
  }

  protected async openEmailForm(): Promise<void> {
    this.isEmail.set(true);
    const { email } = await this.#userData.getClientInfo().catch(() => ({ email: '' }));
    const control = this.emailFormGroup.controls.email;
    if (email && !control.value) control.setValue(email);
  }

  protected onEmailSubmit(): void {
    const { file, email } = this.emailFormGroup.getRawValue();
    if (file && email) this.#answer({ mode: 'send', type: file, email });
  }

  protected close(): void {
    void this.#modalController.dismiss();
  }

  #answer(result: OperationsExportResult): void {
    void this.#modalController.dismiss(result);
  }
}
