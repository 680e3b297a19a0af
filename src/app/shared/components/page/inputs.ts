/** Transform for an input that pages write as a bare attribute. Its type refuses a binding that might be false. */
export const presence = (_written: true | ''): boolean => true;

/** Transform for an input that is on as a bare attribute or without a value, and otherwise when its value is truthy. */
export const defaultOn = (value: unknown): boolean => value === '' || value === null || value === undefined || !!value;
