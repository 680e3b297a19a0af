import { expect, it } from 'vitest';
import { showForm } from '../../../testing/dynamic-form';

it('headings and separators part a form of web fields', async () => {
  const { all } = await showForm([
    { name: 'first', component: { type: 'accordion', title: 'Заявитель', subTitle: 'Enter data' } },
    { name: 'line', component: { type: 'separator' } },
    { name: 'second', component: { type: 'accordion', title: 'Select date' } },
  ]);
  expect(all('h2, p, hr').map(({ localName, textContent }) => [localName, textContent])).toEqual([
    ['h2', 'Заявитель'],
    ['p', 'Введите данные'],
    ['hr', ''],
    ['h2', 'Выберите дату'],
  ]);
});
