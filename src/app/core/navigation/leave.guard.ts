import { inject } from '@angular/core';
import type { CanDeactivateFn } from '@angular/router';
import { NavigationService } from './navigation.service';

/** What the guard asks of a page; pages without the flag may always be left. */
export interface LeavablePage {
  readonly pageCanLeave?: boolean;
}

/** Stops the customer's own steps back. The lock, the sign-out and incoming links always pass. */
export const leaveGuard: CanDeactivateFn<LeavablePage | null> = (page) =>
  inject(NavigationService).mayLeave(page?.pageCanLeave ?? true);
