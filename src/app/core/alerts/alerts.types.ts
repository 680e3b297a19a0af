import type { AlertController } from '../navigation/overlay-controllers';

export type IonicAlertOptions = NonNullable<Parameters<AlertController['create']>[0]>;

/** Texts, and elements made here for the words that stand out: an alert shows no markup. */
export type AlertNodes = readonly (string | Node)[];

export type AlertOptions = Omit<IonicAlertOptions, 'message'> & { message?: string | AlertNodes };

/** How a question was answered: the role of the button, and what was typed or chosen. */
export interface AlertAnswer<T = AlertValues> {
  role?: string;
  values?: T;
}

/** What the customer typed, by the name of the input. */
export type AlertValues = Record<string, string>;

/** Answering false keeps the prompt open. */
export type AlertAction = (values: AlertValues) => unknown;
