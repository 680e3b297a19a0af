import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/common';
import { expect, it } from 'vitest';
import { marked } from '@app/core/navigation/marks';
import { ModalPaymentFormComponent } from '@app/documents/shared/payment-form/modal-payment-form.component';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { HeaderComponent } from '@app/shared/components/header/header.component';
import { PinKeyboardComponent } from '@app/shared/components/pin-keyboard/pin-keyboard.component';
import { PlaceholderLoadingComponent } from '@app/shared/components/placeholder-loading/placeholder-loading.component';
import { TabBarComponent } from '@app/shared/components/tab-bar/tab-bar.component';
import { PinComponent } from './pin/pin.component';

it.each<[string, string, Type<unknown>, object]>([
  ['the button of a form', `${marked('form-buttons')} ${marked('button')}`, ButtonBlockComponent, {}],
  ['grey shapes', marked('loading'), PlaceholderLoadingComponent, {}],
  ['the keys of a PIN', marked('keys'), PinKeyboardComponent, {}],
  ['the arrow', marked('arrow'), HeaderComponent, { backBtn: true }],
  [
    'the buttons of the step editor',
    marked('quick-taps'),
    ModalPaymentFormComponent,
    { formGroup: {}, fieldsList: () => [] },
  ],
  ['the tab bar', marked('toast-above'), TabBarComponent, { buttons: [], active: '' }],
  ['the title of the PIN page', marked('toast-below'), PinComponent, { mode: 'reRegistration' }],
])('core finds %s', (_, mark, component, inputs) => {
  TestBed.configureTestingModule({
    providers: [{ provide: IonModalToken, useValue: document.createElement('div') }],
  });
  const fixture = TestBed.createComponent(component);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  const screen = document.createElement('div');
  screen.append(fixture.nativeElement as Element);
  expect(screen.querySelector(mark)).not.toBeNull();
});
