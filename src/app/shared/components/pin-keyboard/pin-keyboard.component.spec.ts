import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { PinKeyboardComponent } from './pin-keyboard.component';

it('takes each key once, also under two thumbs and from a keyboard', () => {
  const fixture = TestBed.createComponent(PinKeyboardComponent);
  const typed: unknown[] = [];
  fixture.componentInstance.symbol.subscribe((digit) => typed.push(digit));
  fixture.componentInstance.erase.subscribe(() => typed.push('erase'));
  fixture.componentInstance.fingerprint.subscribe(() => typed.push('fingerprint'));
  fixture.detectChanges();
  const keys = [...(fixture.nativeElement as HTMLElement).querySelectorAll('button')];
  const down = (position: number) => keys[position].dispatchEvent(new Event('pointerdown'));

  down(0);
  down(1);
  keys[0].click();
  keys[1].click();
  keys[10].click();
  keys[11].click();
  keys[9].click();
  for (const key of ['7', 'Backspace', 'F1', 'Tab']) document.dispatchEvent(new KeyboardEvent('keydown', { key }));
  expect(typed).toEqual([1, 2, 0, 'erase', 7, 'erase']);

  fixture.componentRef.setInput('enableFinger', true);
  keys[9].click();
  expect(typed.at(-1)).toBe('fingerprint');
});
