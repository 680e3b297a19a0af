/** What the bank answers to each step of a payment to a provider. Lists of one come as a single record. */
export interface ServicePaymentResponse {
  result?: 'SUCCESS' | 'ALERT' | 'FAILURE' | 'CONFIRMATION';
  fields?: ServicePaymentField | ServicePaymentField[];
  /** What stands in the form so far. */
  document?: { entry?: DocumentEntry | DocumentEntry[] };
  /** In place of the usual buttons. */
  controls?: ServicePaymentControl | ServicePaymentControl[];
  hasNext?: string;
  hasPrevious?: string;
  nextAction?: string;
  previousAction?: string;
  messages?: ServiceMessage | ServiceMessage[];
}

export interface DocumentEntry {
  key: string;
  value?: string;
}

export interface ServiceMessage {
  type?: string;
  message?: string;
}

export interface ServicePaymentField {
  name: string;
  caption?: string;
  /** "INTEGER", "LONG", "DECIMAL" and "MONEY" are numbers. */
  type?: string;
  displayType?: 'MANDATORY' | 'READ_ONLY' | (string & {});
  listValues?: ListValue | ListValue[];
  /** One character of the mask for each character of the value. */
  mask?: string;
  /** The characters of the mask that stand for a pattern: "#:[0-9];A:[A-Z]". */
  definitions?: string;
  /** "false": the characters that the mask puts in are sent, too. */
  strip?: string;
  regexp?: string;
  minLength?: string;
  /** "0": any length. */
  maxLength?: string;
  hint?: string;
  description?: string;
}

export interface ListValue {
  value: string;
  label?: string;
}

export interface ServicePaymentControl {
  action: string;
  label: string;
  /** "true": the form may be incomplete. */
  disableVerification?: string;
}
