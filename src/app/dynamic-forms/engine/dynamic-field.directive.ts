import { Directive, inject } from '@angular/core';
import type { ComponentType } from '../field-config.types';
import { Components, FormApplicationType, MobileApplicationType } from '../shared/form-settings';
import { componentFor, DEFAULT_COMPONENTS, type FieldComponent, MOBILE_COMPONENTS } from './component-registry';
import { FieldHost } from './field-host';

/** The host of a field on the page. */
@Directive({ selector: '[appDynamicField]' })
export class DynamicFieldDirective extends FieldHost {
  readonly #builtIn = inject(FormApplicationType) === MobileApplicationType ? MOBILE_COMPONENTS : DEFAULT_COMPONENTS;
  readonly #own = inject(Components);

  protected override readonly isOnPage = true;

  protected componentOf(type: ComponentType): FieldComponent {
    return componentFor(type, this.#builtIn, this.#own);
  }
}
