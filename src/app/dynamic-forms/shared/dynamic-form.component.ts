/*
 * Lays out the configured fields in lines and has the field directive build each one in its cell.
 * The field events meet in one subject, which is also the output of the form. The web layouts keep
 * rows or a flat line, while the mobile layout puts everything in one line and opens the step
 * editor on a tap. What that editor was closed with leaves through `modalClosed`.
 */
import { booleanAttribute, Component, computed, inject, input, output } from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import type { FormGroup } from '@angular/forms';
import { Subject } from 'rxjs';
import { untilLeft } from '@app/core/navigation/until-left';
import { DynamicFormModalService } from '../dynamic-form-modal.service';
import { DynamicFieldDirective } from '../engine/dynamic-field.directive';
import type { FieldConfig, FormDescription, FormEvent } from '../field-config.types';
import { ModalPaymentService } from '../modal-payment.service';
import { FormApplicationType, MobileApplicationType, MobileModalComponent } from './form-settings';

/** The fields of one form group. In the mobile layout they only show their values, and a tap opens the step editor. */
@Component({
  selector: 'app-dynamic-form',
  imports: [DynamicFieldDirective],
  template: `
    @for (line of lines(); track $index) {
      <div class="line" [class]="layout()">
        @for (config of line; track config.id) {
          <!-- The field inside is a button. -->
          <!-- eslint-disable-next-line @angular-eslint/template/click-events-have-key-events, @angular-eslint/template/interactive-supports-focus -->
          <div
            class="cell"
            [class]="config.visual.cssClass()"
            [class.collapsed]="layout() !== 'mobile' && config.visual.hide()"
            [style.width.%]="layout() === 'row' ? config.visual.width : null"
            [hidden]="config.visual.hideBySetting()"
            (click)="openModal(config)"
          >
            <div>
              <ng-container appDynamicField [config]="config" [formGroup]="formGroup()" [eventSubject]="eventSubject" />
            </div>
          </div>
        }
      </div>
    }
  `,
  styleUrl: './dynamic-form.component.css',
})
export class DynamicFormComponent {
  /**
   * May be undefined, as a screen can provide its own fields without an editor; a tap then opens
   * nothing.
   */
  readonly #editor = inject(MobileModalComponent);
  readonly #here = untilLeft();
  readonly #isMobile = inject(FormApplicationType) === MobileApplicationType;
  readonly #formModals = inject(DynamicFormModalService);
  readonly #mps = inject(ModalPaymentService);

  readonly documentItem = input.required<FormDescription | undefined>();
  readonly formGroup = input.required<FormGroup>();
  readonly noModal = input(false, { transform: booleanAttribute });

  protected readonly eventSubject = new Subject<FormEvent>();
  readonly event = outputFromObservable(this.eventSubject);
  readonly modalClosed = output<unknown>();

  protected readonly layout = computed(() => {
    if (this.#isMobile) return 'mobile';
    // A plain array has no `rows`, so it counts as flat. The empty array stands in for undefined,
    // on which `in` would throw.
    return 'rows' in (this.documentItem() ?? []) ? 'row' : 'flat';
  });
  protected readonly lines = computed(() => {
    const description = this.documentItem() ?? [];
    if (!('rows' in description)) return [description];
    // The rows [a, b] and [c] become the single line [a, b, c] on mobile.
    return this.#isMobile ? [description.rows.flat()] : description.rows;
  });

  protected async openModal(fieldConfig: FieldConfig): Promise<void> {
    // The click is bound in all layouts, so the web ones are turned away here. `isBusy` stops a
    // second tap from opening another window.
    if (!this.#isMobile || this.noModal() || fieldConfig.visual.noOpeningModal || this.#formModals.isBusy) return;
    // The field must have an editor and belong to a form that is published as open.
    if (!this.#editor?.hasStep(this.#mps.forms(), fieldConfig)) return;
    this.modalClosed.emit(await this.#here(this.#formModals.showModal(this.#editor, { fieldConfig })));
  }
}
