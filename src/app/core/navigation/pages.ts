import type { Routes } from '@angular/router';
import { leaveGuard } from './leave.guard';

/** Every list of pages goes through here, so that each page is asked before the customer steps back from it. */
export function pages(routes: Routes): Routes {
  return routes.map((route) => (route.loadComponent ? { ...route, canDeactivate: [leaveGuard] } : route));
}
