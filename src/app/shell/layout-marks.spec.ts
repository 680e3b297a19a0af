import { expect, it } from 'vitest';
import { isNotched } from './layout-marks';

it.each([
  ['iPhone10,3', true],
  ['iPhone10,4', false],
  ['iPhone11,2', true],
  ['iPhone12,8', false],
  ['iPhone14,6', false],
  ['iPhone16,2', true],
  ['iPhone17,1', true],
  ['iPhone25,3', true],
  ['iPad14,1', false],
  ['Pixel 8', false],
])('the model %s has a notch: %s', (model, notched) => expect(isNotched(model)).toBe(notched));
