export interface ChatMessage {
  Text?: string;
}

/** The widget's events and their payloads. */
interface ChatEvents {
  /** How many messages are unread. */
  unread: number;
  /** The customer closed the chat inside the widget. */
  close: void;
  /** The customer held a message down. */
  longtap: ChatMessage;
  /** The consultation is over, and the customer may rate it. */
  rating: void;
  /** The customer tapped a file: its address. */
  'file-clicked': string;
  message: ChatMessage;
}

/** One chat of the outside service, from its own script. */
export interface ChatWidget {
  open(): void;
  /** Appends to what the customer is typing. */
  appendText(text?: string): void;
  on<E extends keyof ChatEvents>(event: E, handler: (told: ChatEvents[E]) => void): void;
  replyMessage(message: ChatMessage): void;
  /** 1 to 5; 0: no answer. */
  sendRatingData(rating: number): void;
  setIPhonePushToken(token: string): void;
  setAndroidPushToken(token: string): void;
  destroy(): void;
}

interface ChatWidgetOptions {
  channel?: string;
  credentials?: string;
  width: number;
  padBody: boolean;
  /** The widget's own button. */
  iconOptions: { show: boolean };
  /** The element that takes the chat in. */
  DOMIdentifier: string;
  mode: 'mobile';
}

export interface ChatHandle {
  chat: ChatWidget;
  /** The widget's container. */
  el: HTMLElement | null;
}

/** Where and as whom the customer talks to the bank. */
export interface ChatSettings {
  enabled: boolean;
  channel?: string;
  token?: string;
  /** Address of the widget's script. */
  src?: string;
}

declare global {
  interface Window {
    IQChannelsWidget?: new (options: ChatWidgetOptions) => ChatWidget;
  }
}
