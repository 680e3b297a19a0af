import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class ProductsService {
  getProducts(_force = false): Promise<unknown[]> {
    return Promise.resolve([]);
  }

  hasProducts(): Promise<boolean> {
    return Promise.resolve(true);
  }

  clearProducts(): void {
    // Holds nothing yet.
  }
}
