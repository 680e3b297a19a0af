/** On as soon as it is written at all: pages use it as a bare attribute. What might be false doesn't compile. */
export const presence = (_written: true | ''): boolean => true;

/** On as a bare attribute or without a value, else by its truth. */
export const defaultOn = (value: unknown): boolean => value === '' || value === null || value === undefined || !!value;
