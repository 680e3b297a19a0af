/** A country of the directory of phone numbers. */
export interface SbpCountryCode {
  id: string;
  /** Calling code, digits only. */
  codeE164: string;
  countryName: string;
  /** How its numbers are written after the code: "0" for each digit. */
  mask?: string;
}
