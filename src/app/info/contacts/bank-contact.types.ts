/** A way to reach the bank. */
export interface BankContact {
  readonly capt?: string;
  readonly descr?: string;
  readonly phone?: string;
  readonly email?: string;
  readonly skype?: string;
}
