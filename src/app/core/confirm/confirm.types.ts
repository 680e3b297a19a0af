export type ConfirmationType = 'NOTIFY' | 'NOTIFY_GOST' | (string & {});

/** "error": the bank refused for good, and the customer has read why. */
export interface ConfirmResult {
  type: ConfirmationType;
  result: 'success' | 'error';
}

export interface ConfirmOptions {
  /** Asks for a new SMS. */
  restart?: boolean;
  /** The path names the document type in place of "document". */
  replaceDocumentUrl?: boolean;
  /** An extra heading over the prompt. */
  preHeaderMessage?: string;
}

/** What a create request gives back. */
export interface CreatedDocument {
  id: string;
  docType: string;
  docModule?: string;
}
