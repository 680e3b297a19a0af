export type ConfirmationType = 'NOTIFY' | 'NOTIFY_GOST' | (string & {});

export type GostHashAlgorithm = 'GOST3411-2012-256' | 'GOST3411-2012-512';

/** How the bank wants something confirmed, and what the prompt says. */
export interface ConfirmSettings {
  type: ConfirmationType;
  text?: string;
  message?: string;
  leftAttempts?: number | string;
  userPasswdHashAlg?: GostHashAlgorithm;
}

/** What the bank says of a code; after a wrong one also how to ask for the next. */
export interface ConfirmAnswer extends Partial<ConfirmSettings> {
  success?: 'true' | 'false';
}

/** "error": the bank refused for good, and the customer has read why. */
export interface ConfirmResult {
  type: ConfirmationType;
  result: 'success' | 'error';
  /** The reason for a refusal, which with `quietRefusal` the caller has to show. */
  reason?: string;
}

export interface ConfirmOptions {
  /** Asks for a new SMS. */
  restart?: boolean;
  /** The path names the document type in place of "document". */
  replaceDocumentUrl?: boolean;
  /** An extra heading over the prompt. */
  preHeaderMessage?: string;
  /** Aborted when the customer has left the screen: he is asked for nothing more. */
  left?: Pick<AbortSignal, 'throwIfAborted'>;
  /** Awaited before each code is sent. */
  beforeCode?: () => Promise<unknown>;
  /** Called when the bank asks for a code, and when it refuses one, unless that is for good. */
  notConfirmed?: () => void;
  /** A refusal for good raises no alert. */
  quietRefusal?: boolean;
}

/** How `enterCode` asks, and when it ends. */
export interface CodeOptions<Answer = ConfirmAnswer> extends Pick<
  ConfirmOptions,
  'preHeaderMessage' | 'left' | 'notConfirmed'
> {
  /** Another prompt than the usual one. It must stay open for an entry that `accepts` refuses. */
  ask?: (
    text: string,
    leftAttempts: ConfirmSettings['leftAttempts'],
    accepts: (entry: { code?: string }) => boolean,
  ) => Promise<{ code?: string }>;
  /** The next prompt also tells what a refusal doesn't repeat. */
  merge?: boolean;
  /** A refusal that no other code can change: it is delivered, and nothing more is asked. */
  isFinal?: (refusal: Answer) => boolean;
}

/** What a create request gives back. */
export interface CreatedDocument {
  id: string;
  docType: string;
  docModule?: string;
}
