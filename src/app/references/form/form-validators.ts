import type { ValidatorFn } from '@angular/forms';
import { conformToMask, type InputMask } from '@app/core/utils/masks';
import { removeAllButNumbers } from '@app/core/utils/text';
import type { FieldConfig } from '@app/dynamic-forms/field-config.types';
import type { DcField, DcFieldProperties } from '../dc.types';
import { codeOf, isEmpty } from './form-values';

/** The pattern fits the whole text, with or without what its mask adds, or is found in its digits. */
function fits(text: string, { regexp, mask = '' }: DcFieldProperties, TextMask?: InputMask): boolean {
  const texts = TextMask ? [text, conformToMask(text, TextMask)] : [text];
  // The code of a phone is the mask's own, and no digit of the number.
  const digits = removeAllButNumbers(text).replace(/^7/, '');
  // Without a pattern the mask has to be filled completely.
  if (!regexp) return typeof TextMask !== 'object' || texts[1]?.length === mask.length || digits.length >= 10;
  try {
    const [part, whole] = [new RegExp(regexp), new RegExp(`^(?:${regexp})$`)];
    return texts.some((one) => whole.test(one)) || (!!digits && part.test(digits));
  } catch {
    return true;
  }
}

/**
 * Reads the field's configuration at each run, since the bank changes it. A hidden or read-only field is always valid.
 */
export function validatorFor(config: () => FieldConfig, { type, properties }: DcField): ValidatorFn {
  return ({ value }: { value: unknown }) => {
    const { visual, mask } = config();
    if (visual.hideBySetting() || visual.visualDisabled() || type === 'ADDITIONAL_TEXT') return null;
    if (type === 'LOGICAL') return visual.mandatory() && String(value) !== 'true' ? { requireTrue: true } : null;
    if (isEmpty(value)) return visual.mandatory() ? { required: true } : null;
    if (type === 'ATTACH' || !(properties?.regexp || properties?.mask)) return null;
    // A pattern takes the place of the sum's own mask, so anything can be typed.
    if (type === 'NUMBER' && !mask.TextMask && Number.isNaN(Number(value))) return { patternError: value };
    return fits(String(codeOf(value)), properties, mask.TextMask) ? null : { patternError: value };
  };
}
