import { expect, it } from 'vitest';
import { showForm } from '../../../testing/dynamic-form';

it('tells of a tapped button', async () => {
  const { tap, events } = await showForm([{ name: 'go', component: { type: 'button', title: 'All' } }]);
  await tap('Все');
  expect(events).toEqual([{ eventType: 'button-click', fieldName: 'go' }]);
});
