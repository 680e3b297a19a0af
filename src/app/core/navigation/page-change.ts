import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { visiblePages } from './covered';

@Injectable({ providedIn: 'root' })
export class PageChange {
  readonly #router = inject(Router);

  /** A page is being opened, or still moves over the one before. */
  isUnderWay(): boolean {
    return !!this.#router.currentNavigation() || document.querySelectorAll(visiblePages).length > 1;
  }
}
