import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class OperationsStore {
  resetPfmSettings(): void {
    // No settings are held yet.
  }
}
