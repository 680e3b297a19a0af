import { Directive } from '@angular/core';
import type { FieldComponent } from '../../engine/component-registry';
import { FieldHost } from '../../engine/field-host';
import type { ComponentType } from '../../field-config.types';
import { MODAL_COMPONENTS } from './modal-components';

/** The host of an editor in its step. */
@Directive({ selector: '[appModalField]' })
export class ModalFieldDirective extends FieldHost {
  protected componentOf(type: ComponentType): FieldComponent | undefined {
    return MODAL_COMPONENTS[type];
  }
}
