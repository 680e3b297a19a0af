import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class LoaderControlService {
  enableLoader(_on: boolean, _options?: { message?: string }, _guard = false): void {
    throw new Error('not built yet');
  }

  /** The loader for as long as the work takes, also when the screen that asked is gone. */
  async during<T>(work: Promise<T>): Promise<T> {
    this.enableLoader(true);
    try {
      return await work;
    } finally {
      this.enableLoader(false);
    }
  }
}
