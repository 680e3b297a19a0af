import type { Attachment } from '@app/documents/documents.types';

export type MailDirection = 'inbox' | 'outbox';

export interface MailMessage {
  id: string;
  /** From the bank, or to it. */
  docType: 'mail2client' | 'mail2bank';
  caption?: string;
  description: string;
  /** "05.03.2026" */
  createstamp: string;
  attachments: MailAttachment[];
  /** Only for letters from the bank; absent while the bank hasn't told which are unread. */
  unread?: boolean;
}

export interface MailAttachment {
  id: string;
  fileName: string;
  /** A MIME type, or a short one like "pdf". Not every file has one. */
  type?: string;
}

export interface UnreadMailInfo {
  count: number;
  unreadMails: readonly UnreadMail[];
}

interface UnreadMail {
  id: string;
  /** The bank insists that the customer reads it. */
  requiredReading: boolean;
}

/** A letter to the bank, as its form hands it over. */
export interface NewMail {
  caption: string;
  description: string;
  attachments: readonly Attachment[];
}
