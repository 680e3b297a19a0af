import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { CardCurrencyPipe } from './card-currency.pipe';
import { CurrencySymbolPipe } from './currency-symbol.pipe';
import { formatCurrencyCode } from './format-currency-code';
import { UtilCurrencyPipe } from './util-currency.pipe';
import { UtilTruncatePipe } from './util-truncate.pipe';

it('shows the sign of a currency by number or letters, else what it was given', () => {
  const symbol = TestBed.inject(CurrencySymbolPipe);
  expect(['RUB', '810', 'USD', 348, 'XAU', undefined].map((code) => symbol.transform(code))).toEqual([
    '₽',
    '₽',
    '$',
    'HUF',
    'XAU',
    '',
  ]);
  expect(new CardCurrencyPipe().transform(999)).toBe('999');
  expect(['RUR', 'USD'].map(formatCurrencyCode)).toEqual(['₽', '$']);
});

it('formats currencies and long texts for the form engine', () => {
  const currency = new UtilCurrencyPipe();
  expect(['643', 840, 'all', '156', 'XAU'].map((code) => currency.transform(code))).toEqual(['₽', '$', '₽', '', 'XAU']);
  expect(currency.transform('840', true)).toBe('USD');
  expect(new UtilTruncatePipe().transform('я'.repeat(41))).toBe(`${'я'.repeat(40)}...`);
});
