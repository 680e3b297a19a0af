import { NgComponentOutlet } from '@angular/common';
import { Component, computed, inject, input, output, reflectComponentType, type Type } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import { ModalsService } from '@app/shared/components/alerts/modals.service';
import type { FieldConfig } from '../field-config.types';
import { MOBILE_COMPONENTS } from '../mobile-fields/mobile-components';
import { MobileModalPaymentComponent } from '../mobile-fields/mobile-modal-payment.component';

function componentFor(type: string): Type<unknown> {
  const component = MOBILE_COMPONENTS[type];
  if (component) return component;
  const supported = Object.keys(MOBILE_COMPONENTS).join(', ');
  throw new Error(`Trying to use an unsupported type (${type}).\n        Supported types: ${supported}`);
}

/** The fields of one block, one below the other. A tapped field opens the step editor. */
@Component({
  selector: 'app-dynamic-form',
  imports: [NgComponentOutlet],
  template: `
    @for (cell of cells(); track cell.config.id) {
      <!-- The field inside is a button. -->
      <!-- eslint-disable-next-line @angular-eslint/template/click-events-have-key-events, @angular-eslint/template/interactive-supports-focus -->
      <div [hidden]="cell.config.visual.hideBySetting()" (click)="openModal(cell.config)">
        <ng-container *ngComponentOutlet="cell.component; inputs: cell.inputs" />
      </div>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: 14px;
    }
    [hidden] {
      display: none;
    }
  `,
})
export class DynamicFormComponent {
  readonly #modals = inject(ModalsService);

  readonly documentItem = input.required<readonly FieldConfig[]>();
  readonly formGroup = input.required<FormGroup>();

  readonly modalClosed = output<void>();

  protected readonly cells = computed(() =>
    this.documentItem().map((config) => {
      const component = componentFor(config.component.type);
      const all: Record<string, unknown> = { config, formGroup: this.formGroup() };
      const known = reflectComponentType(component)?.inputs.map(({ templateName }) => templateName) ?? [];
      return {
        config,
        component,
        inputs: Object.fromEntries(known.filter((name) => name in all).map((name) => [name, all[name]])),
      };
    }),
  );

  #open = false;

  protected async openModal(config: FieldConfig): Promise<void> {
    if (config.visual.noOpeningModal || this.#open) return;
    this.#open = true;
    await this.#modals.showModal(MobileModalPaymentComponent, { fieldConfig: config });
    this.#open = false;
    this.modalClosed.emit();
  }
}
