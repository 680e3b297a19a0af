/**
 * Every page by its address, with the state that it is opened with. A page adds itself, beside its class:
 *
 *     declare module '@app/core/navigation/page-states' {
 *       interface PageStates {
 *         'payment/rur': RurState | undefined;
 *       }
 *     }
 *
 * With `undefined` the page also opens without a state, and `undefined` alone stands for a page that takes none.
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- the pages fill it
export interface PageStates {}

/** An empty state: the page opens anew, also when it is the one in view. */
export type Anew = Record<string, never>;

/** A tab bar opens its pages so. */
export interface TabState {
  readonly mode: 'main';
}

type Page = keyof PageStates;
export type WithoutPrefix<Address> = Address extends `payment/${infer Short}` ? Short : never;

/** The pages below "payment" also open without that prefix, and then past its guards. */
export type PageAddress = Page | WithoutPrefix<Page>;

export type PageState<Address extends PageAddress> = Address extends Page
  ? PageStates[Address]
  : `payment/${Address}` extends Page
    ? PageStates[`payment/${Address}`]
    : never;

/** The arguments behind an address: the state may be left out only where the page does without one. */
export type Passed<Address extends PageAddress, Options extends readonly unknown[] = []> =
  undefined extends PageState<Address>
    ? [state?: PageState<Address>, ...options: Options]
    : [state: PageState<Address>, ...options: Options];

/** Pages that open without a state. */
export type PlainAddress = {
  [Address in PageAddress]: undefined extends PageState<Address> ? Address : never;
}[PageAddress];
