import { Component, ElementRef, effect, inject, input } from '@angular/core';
import { defineCustomElement } from '@ionic/core/components/ion-toggle.js';

/** Ionic's switch without its own tie to Angular's forms, which would bring these into the first download. */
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
