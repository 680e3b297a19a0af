/** One entry of a document's settings, as the create endpoints answer them. */
export interface DocSetting {
  /** An upper-case path: "AGREE_RULES/ENABLED". */
  name: string;
  /** Switches come as "true", "false", "1" or "0". */
  value: string;
}

/** Whether the bank's rules must be accepted before a document is sent, and where they can be read. */
export interface AgreeSettings {
  enabled?: boolean;
  text?: string;
  url?: string;
}
