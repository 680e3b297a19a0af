/** The fee for a payment, in the currency of the account debited. */
export interface CommissionAnswer {
  amount?: string | number;
}
