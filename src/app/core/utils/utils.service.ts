import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class UtilsService {
  getErrorText(_error: unknown): string {
    throw new Error('not built yet');
  }
}
