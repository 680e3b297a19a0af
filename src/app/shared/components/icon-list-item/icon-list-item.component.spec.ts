import { TestBed } from '@angular/core/testing';
import { describe, expect, it, vi } from 'vitest';
import { IconListItemComponent } from './icon-list-item.component';

describe('IconListItemComponent', () => {
  const show = (inputs: Partial<Record<keyof IconListItemComponent, unknown>>): HTMLElement => {
    const fixture = TestBed.createComponent(IconListItemComponent);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    fixture.detectChanges();
    return fixture.nativeElement;
  };

  it('cuts a title between two words only beyond 90 characters', () => {
    const words = 'двенадцать '.repeat(9).trim();
    expect(show({ title: words.slice(0, 90) }).textContent.trim()).toBe(words.slice(0, 90));
    expect(show({ title: words }).textContent.trim()).toBe(`${words.slice(0, 87)} ...`);
    expect(show({ title: words, whole: true }).textContent.trim()).toBe(words);
  });

  it('can be activated by the keyboard, too', () => {
    const row = show({ title: 'Профиль' });
    const tapped = vi.fn();
    row.addEventListener('click', tapped);
    row.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
    expect(tapped).toHaveBeenCalledOnce();
  });

  it.each([
    [{ disabled: true }, true],
    [{ disabled: true, isAlwaysClickable: true }, false],
    [{}, false],
  ])('%o takes no taps: %s', (inputs, inert) => {
    expect(show({ title: 'Профиль', ...inputs }).classList.contains('inert')).toBe(inert);
  });
});
