import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { masks, type TextMask } from '@app/core/utils/masks';
import { describe, expect, it } from 'vitest';
import { FormInputComponent } from './form-input.component';

@Component({
  selector: 'app-host',
  imports: [FormInputComponent, ReactiveFormsModule],
  template: `
    <app-form-input
      label="Поле"
      cardScan="primary"
      [TextMask]="mask"
      [invalid]="invalid"
      [numericMode]="numeric"
      [textarea]="textarea"
      [canFocus]="canFocus"
      [formControl]="control"
      (scanStart)="seen.push('scan')"
      (click)="seen.push('host')"
    />
  `,
})
class HostComponent {
  mask: TextMask | undefined;
  invalid: unknown;
  numeric = false;
  textarea = false;
  canFocus = true;
  control = new FormControl('');
  seen: string[] = [];
}

describe('FormInputComponent', () => {
  const create = (change: Partial<HostComponent> = {}) => {
    const fixture = TestBed.createComponent(HostComponent);
    const host = Object.assign(fixture.componentInstance, change);
    fixture.detectChanges();
    const find = (selector: string): HTMLInputElement => fixture.nativeElement.querySelector(selector);
    const type = (text: string): void => {
      find('.value').value = text;
      find('.value').dispatchEvent(new Event('input', { bubbles: true }));
      fixture.detectChanges();
    };
    return { host, find, type, settle: () => fixture.detectChanges() };
  };

  it('tells the form every keystroke, and marks it touched when it is left', () => {
    const { host, find, type } = create();
    type('П');
    expect([host.control.value, host.control.touched]).toEqual(['П', false]);
    find('.value').dispatchEvent(new Event('blur'));
    expect(host.control.touched).toBe(true);
  });

  it('shows what the form makes of the text while it is typed', () => {
    const { host, find, type } = create();
    host.control.valueChanges.subscribe((text) => text && host.control.setValue('', { emitEvent: false }));
    type('x');
    expect(find('.value').value).toBe('');
  });

  it('shows a value from the form in its mask', () => {
    const { host, find, settle } = create({ mask: { mask: masks.card } });
    host.control.setValue('4111111111111111');
    settle();
    expect(find('.value').value).toBe('4111 1111 1111 1111');
  });

  it('leaves a sum as it is typed until the line is left, and the caret where its mask has put it', () => {
    const { host, find, settle } = create({ mask: { mask: masks.amount } });
    const line = find('.value');
    const change = (text: string, caret: number, moved: number): unknown[] => {
      line.value = text;
      line.setSelectionRange(caret, caret);
      line.dispatchEvent(new InputEvent('input', { inputType: 'deleteContentBackward' }));
      // As Android does after a deletion.
      line.setSelectionRange(moved, moved);
      settle();
      return [line.value, line.selectionStart, host.control.value];
    };
    expect(change('150,00', 3, 4)).toEqual(['150,00', 3, '150.00']);
    // The mask has put back what can't be deleted, and the caret at the end.
    expect(change('150,00', 6, 3)).toEqual(['150,00', 3, '150.00']);
    expect(change(',00', 0, 0)).toEqual([',00', 0, '0.00']);
    // The keyboard's word is whole, but the line isn't left yet.
    line.dispatchEvent(new CompositionEvent('compositionend'));
    settle();
    expect(line.value).toBe(',00');
    line.dispatchEvent(new Event('blur'));
    settle();
    expect(line.value).toBe('0,00');
  });

  it('gives the form what is typed as the mask has it, also while a keyboard puts it together', () => {
    const { host, type } = create({ mask: { mask: masks.card } });
    type('4111111111111111');
    expect(host.control.value).toBe('4111 1111 1111 1111');
  });

  it('keeps the label up by a value or the focus', () => {
    const { host, find, settle } = create();
    const raised = (): boolean => {
      settle();
      return find('.field').classList.contains('raised');
    };
    expect(raised()).toBe(false);
    find('.value').dispatchEvent(new Event('focus'));
    host.control.setValue('');
    expect(raised()).toBe(true);
    find('.value').dispatchEvent(new Event('blur'));
    expect(raised()).toBe(false);
  });

  it.each([
    [true, true],
    ['true', false],
    [1, false],
  ])('invalid %s shows red: %s', (invalid, red) => {
    expect(create({ invalid }).find('.field').classList.contains('invalid')).toBe(red);
  });

  it('keeps the digit keypad when several lines are asked for, too', () => {
    expect(create({ numeric: true, textarea: true }).find('.value').inputMode).toBe('numeric');
  });

  it('counts a text of several lines, and says when one that is pasted has been cut', () => {
    const { find, type } = create({ textarea: true });
    const note = (): string[] => [...find('.count').children].map(({ textContent }) => textContent);
    const paste = (data: string): void => {
      find('.value').dispatchEvent(new InputEvent('beforeinput', { inputType: 'insertFromPaste', data }));
      type(data.slice(0, 255));
    };
    paste('я'.repeat(255));
    expect(note()).toEqual(['', '255/255']);
    type('');
    paste('я'.repeat(256));
    expect(note()).toEqual(['Вставлен не весь текст', '255/255']);
  });

  it('hands taps to the element around it, but not those on the camera', () => {
    const { host, find } = create({ canFocus: false });
    find('.cover').click();
    find('.icon').click();
    expect(host.seen).toEqual(['host', 'scan']);
  });
});
