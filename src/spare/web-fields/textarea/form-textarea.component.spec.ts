/*
 * Tests the text area inside a whole rendered form with one field. Each test opens its own form
 * through `showArea` and compares the real element with the control behind it.
 */
import { describe, expect, it } from 'vitest';
import { showForm } from '../../../testing/dynamic-form';

const showArea = () => showForm([{ name: 'a.b', value: 'Было', component: { type: 'textarea', title: 'Причина' } }]);

describe('the text area of the web fields', () => {
  it('shows what the form holds, and reports a text of any length', async () => {
    const { line, type, control, settle } = await showArea();
    expect([line().value, line().labels?.[0].textContent]).toEqual(['Было', 'Причина']);
    await type('Раз\nдва');
    // The line break has to survive in the control, and a one-line input would have dropped it.
    expect([control.value, line().hasAttribute('maxlength')]).toEqual(['Раз\nдва', false]);
    control.reset();
    await settle();
    expect(line().value).toBe('');
  });

  it('is touched from the focus on, and tells its form of focus and blur', async () => {
    const { line, control, events } = await showArea();
    line().focus();
    // Checked before the blur, because Angular's own accessors would mark the control as touched
    // only then.
    expect(control.touched).toBe(true);
    line().blur();
    expect(events).toEqual(['focus', 'blur'].map((eventType) => ({ eventType, fieldName: 'a.b' })));
  });

  it('can only be read while the field is read-only', async () => {
    const { line, config, settle } = await showArea();
    config.visual.visualDisabled.set(true);
    await settle();
    expect(line().readOnly).toBe(true);
  });
});
