import { Clipboard } from '@capacitor/clipboard';

export const clipboard = {
  write: (text: string): Promise<void> => Clipboard.write({ string: text }),

  /** By the label a phone knows a secret: Android shows no preview of it, and an iPhone forgets it after a minute. */
  writeSecret: (text: string): Promise<void> => Clipboard.write({ string: text, label: 'secret' }),
};
