import { Injectable } from '@angular/core';

/** The product from whose screen the customer has gone to pay: all payment forms begin with it. */
@Injectable({ providedIn: 'root' })
export class SelectedProduct {
  id?: string;
}
