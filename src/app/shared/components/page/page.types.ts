/** The customer pulled the page down. `event.target.complete()` ends the spinning. */
export type RefreshEvent = CustomEvent & { readonly target: HTMLIonRefresherElement };
