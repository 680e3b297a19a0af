import { InjectionToken, type Provider, type Type } from '@angular/core';
import type { ComponentMap } from '../engine/component-registry';
import type { FieldConfig, FieldGroup } from '../field-config.types';
import { APP_COMPONENTS } from '../mobile-fields/app-components';
import { MobileModalPaymentComponent } from '../mobile-fields/editor/mobile-modal-payment.component';

// The defaults stand in the tokens' factories: as providers of the app they would be in the first download.

export const MobileApplicationType = 'Mobile';
export const IndividualsApplicationType = 'Individuals';

/** Chooses the layout of forms. Where requests go is told by another token, in `core/api`. */
export const FormApplicationType = new InjectionToken<string>('FormApplicationType', {
  factory: () => IndividualsApplicationType,
});

/** Fields in place of the built-in ones. */
export const Components = new InjectionToken<ComponentMap | undefined>('Components', { factory: () => APP_COMPONENTS });

/** A window that edits fields. It gets the tapped one as `fieldConfig`. */
export interface StepEditor extends Type<unknown> {
  hasStep(forms: readonly FieldGroup[], config: FieldConfig): boolean;
}

/** What a tap opens in the mobile layout. */
export const MobileModalComponent = new InjectionToken<StepEditor | undefined>('MobileModalComponent', {
  factory: () => MobileModalPaymentComponent,
});

/** For the providers of a screen. Without extras it keeps the app's fields and step editor. */
export const provideDynamicForms = (
  { type }: { type: string },
  extras?: { components?: ComponentMap; modal?: StepEditor },
): Provider[] => [
  { provide: FormApplicationType, useValue: type },
  extras
    ? [
        { provide: Components, useValue: extras.components },
        { provide: MobileModalComponent, useValue: extras.modal },
      ]
    : [],
];
