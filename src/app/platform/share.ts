import { Share } from '@capacitor/share';

export const share = {
  /** Opens the share sheet. */
  async text(message: string, subject?: string): Promise<void> {
    await Share.share({ title: subject, text: message, dialogTitle: 'Поделиться' });
  },
};
