import { Component, ElementRef, effect, inject, input } from '@angular/core';
import { defineCustomElement } from '@ionic/core/components/ion-toggle.js';

/** Ionic's toggle without its value accessor, which would bring Angular's forms into the first download. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'ion-toggle',
  template: '<ng-content />',
})
export class IonToggle {
  readonly checked = input(false);
  readonly disabled = input(false);

  constructor() {
    defineCustomElement();
    const toggle = inject<ElementRef<HTMLIonToggleElement>>(ElementRef).nativeElement;
    effect(() => Object.assign(toggle, { checked: this.checked(), disabled: this.disabled() }));
  }
}
