/** One push of the history. */
export interface PushHistoryItem {
  id: string;
  event_id?: string;
  cloud_id?: string;
  /** Milliseconds, as a number or as text. */
  date: number | string;
  caption?: string;
  description?: string;
  readed: boolean;
  appUrl: string;
  externalUrl: string;
  imageUrl: string;
  /** "5 марта 2024" */
  formattedDate: string;
  /** "HH:mm" */
  formattedTime: string;
}

/** The pushes of one day, newest first. */
export interface PushGroup {
  groupName: string;
  notifications: PushHistoryItem[];
}

export interface PushDevice {
  deviceName?: string;
  platform?: string;
  registered: boolean;
}
