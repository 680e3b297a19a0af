import { sliderAmountMask } from '@app/core/utils/masks';
import { numberToCase } from '@app/core/utils/words';
import { unbrokenSum } from '@app/shared/pipes/formats';

/** How the sliders for amount and term write their values. */
export const amountMask = { mask: sliderAmountMask };
export const termMask = { mask: (days: string): string => `${days} ${numberToCase(days, 'day')}` };

export const largestAmount = (amounts: readonly number[], currency: string): string =>
  amounts.length ? `до ${unbrokenSum(amounts.at(-1), currency)}` : '';

export const longestTerm = (days: readonly number[]): string =>
  days.length ? `до ${days.at(-1)} ${numberToCase(days.at(-1), 'day', true)}` : '';
