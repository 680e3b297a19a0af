/** One entry of a document's settings, as the create endpoints answer them. */
export interface DocSetting {
  /** An upper-case path: "AGREE_RULES/ENABLED". */
  name: string;
  /** Switches come as "true", "false", "1" or "0". */
  value: string;
}
