import { Clipboard } from '@capacitor/clipboard';

export const clipboard = {
  write: (text: string): Promise<void> => Clipboard.write({ string: text }),
};
