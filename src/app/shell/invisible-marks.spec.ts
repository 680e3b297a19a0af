import { beforeAll, expect, it } from 'vitest';
import { leaveOutInvisibleMarks } from './invisible-marks';

beforeAll(() => leaveOutInvisibleMarks());

it.each([
  ['a number out of an iPhone', 'tel', '\u202d044525225\u202c', '044525225'],
  ['an address', 'email', '\ufeffa@b.ru', 'a@b.ru'],
  ['no more than there is room for', 'text', '\u200e0445252251', '044525225'],
])('puts %s into a field without its invisible marks', (_, type, data, value) => {
  const field = document.createElement('input');
  Object.assign(field, { type, maxLength: 9 });
  document.body.append(field);
  const told: string[] = [];
  field.addEventListener('input', () => told.push(field.value));
  const paste = { bubbles: true, cancelable: true, inputType: 'insertFromPaste', data };
  expect(field.dispatchEvent(new InputEvent('beforeinput', paste))).toBe(false);
  expect(told).toEqual([value]);
});
