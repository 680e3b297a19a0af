import { Injectable } from '@angular/core';

/** The product from whose screen the customer has gone to pay, until a payment form has taken it. */
@Injectable({ providedIn: 'root' })
export class SelectedProduct {
  id?: string;
}
