/** What a plug-in rejects a call with. */
export class Refusal extends Error {
  readonly code?: string;

  constructor(message: string, code?: string) {
    super(message);
    this.code = code;
  }
}

export const refuse = (message: string, code?: string): never => {
  throw new Refusal(message, code);
};

/** The call never ends. */
export class Silence extends Error {}
