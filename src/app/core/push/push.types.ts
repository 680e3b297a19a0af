import type { PushEntry } from '@app/platform/push';

/** One push of the history, as the screens show it. */
export interface PushHistoryItem extends Omit<PushEntry, 'readed' | 'title' | 'text'> {
  readonly readed: boolean;
  readonly appUrl: string;
  readonly externalUrl: string;
  readonly imageUrl: string;
  /** "5 марта 2024"; like the time empty when the push has no date. */
  readonly formattedDate: string;
  /** "HH:mm" */
  readonly formattedTime: string;
}

/** The pushes of one day, newest first. */
export interface PushGroup {
  readonly groupName: string;
  readonly notifications: readonly PushHistoryItem[];
}

export interface PushDevice {
  readonly deviceName?: string;
  readonly platform?: string;
  readonly registered: boolean;
  /** Nobody answered: `registered` says nothing. */
  readonly failed?: true;
}
