import { Share } from '@capacitor/share';
import { clipboard } from './clipboard';

export const share = {
  /** Opens the share sheet. A browser without one leaves the text in the clipboard. */
  async text(message: string, subject?: string): Promise<void> {
    if ((await Share.canShare()).value) await Share.share({ title: subject, text: message, dialogTitle: 'Поделиться' });
    else await clipboard.write(message);
  },
};
