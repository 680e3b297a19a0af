import type { AlertController } from '@ionic/angular/alert-controller';

export type AlertOptions = NonNullable<Parameters<AlertController['create']>[0]>;

/** What the customer typed, by the name of the input. */
export type AlertValues = Record<string, string>;

/** Answering false keeps the prompt open. */
export type AlertAction = (values: AlertValues) => unknown;
