import { describe, expect, it } from 'vitest';
import type { FieldSetup } from '@app/dynamic-forms/field-config.types';
import { showForm } from '../../../testing/dynamic-form';
import { press } from '../../../testing/keyboard';

async function showSlider(setup: Partial<FieldSetup> = {}, width = 400) {
  const steps = [1000, 2000, 3000, 4000, 5000];
  const shown = await showForm([{ name: 'sum', component: { type: 'slider' }, slider: { steps }, ...setup }]);
  const [track, handle] = shown.all('.track, .handle');
  Object.defineProperty(track, 'offsetWidth', { value: width });
  const point = (type: string, clientX: number, target: Element, clientY = 0): boolean =>
    target.dispatchEvent(new PointerEvent(type, { bubbles: true, isPrimary: true, clientX, clientY }));
  return {
    ...shown,
    track,
    handle,
    /** The form's value, the text above the track and the place of the handle. */
    state: () => [shown.control.value, shown.line().value, handle.style.left],
    /** The finger goes far down, too: only its way along the track counts. */
    async drag(distances: number[], from = handle): Promise<void> {
      point('pointerdown', 50, from);
      for (const distance of distances) point('pointermove', 50 + distance, document.body, 999);
      point('pointerup', 0, document.body);
      await shown.settle();
    },
  };
}

describe('the slider of the web fields', () => {
  it.each([
    [130, 2000, '25%'],
    [150, 3000, '50%'],
    [900, 5000, '100%'],
    [-30, 1000, '0%'],
  ])('dragged by %i px chooses %i', async (distance, value, place) => {
    const { drag, state, control } = await showSlider();
    await drag([distance]);
    expect([...state(), control.touched]).toEqual([value, `${value}`, place, true]);
  });

  it('goes on from where the last drag ended, not from its step', async () => {
    const { drag, control } = await showSlider();
    await drag([130]);
    await drag([20]);
    expect(control.value).toBe(3000);
  });

  it('follows the form, and keeps the handle for a value between the steps', async () => {
    const { drag, state, control, settle } = await showSlider({ value: 4000 });
    expect(state()).toEqual([4000, '4000', '75%']);
    control.setValue(1500);
    await settle();
    expect(state()).toEqual([1500, '1500', '75%']);
    await drag([-100]);
    expect(state()).toEqual([3000, '3000', '50%']);
    control.reset();
    await settle();
    expect(state()).toEqual([null, '', '0%']);
  });

  it('does not run ahead of the finger when the form writes each value back', async () => {
    const { drag, control } = await showSlider();
    control.valueChanges.subscribe((value) => control.setValue(value, { emitEvent: false }));
    await drag([100, 110, 120]);
    expect(control.value).toBe(2000);
  });

  it('changes nothing by a tap, nor by a drag on the track', async () => {
    const { drag, track, control } = await showSlider();
    await drag([]);
    await drag([200], track);
    expect(control.dirty).toBe(false);
  });

  it.each([
    ['one step', { slider: { steps: [7] } }, 400, 7],
    ['no steps', { slider: {} }, 400, null],
    ['no width', {}, 0, null],
    ['a read-only field', { visual: { visualDisabled: true } }, 400, null],
  ])('with %s keeps the handle at the start', async (_name, setup, width, value) => {
    const { drag, control, handle } = await showSlider(setup, width);
    await drag([200]);
    expect([control.value, handle.style.left]).toEqual([value, '0%']);
  });

  it('is moved by the keys', async () => {
    const { handle, control } = await showSlider({ value: 2000 });
    const values = ['ArrowRight', 'End', 'ArrowUp', 'ArrowLeft', 'Tab', 'Home'].map((key) => {
      press(handle, key);
      return control.value;
    });
    expect(values).toEqual([3000, 5000, 5000, 4000, 4000, 1000]);
  });
});
