import type { Route, Routes } from '@angular/router';
import { leaveGuard } from './leave.guard';

/** Every list of pages goes through here, so that each page is asked before the customer steps back from it. */
export function pages(routes: Routes): Routes {
  return routes.map((route) => (route.loadComponent ? { ...route, canDeactivate: [leaveGuard] } : route));
}

/** The address of a screen that is yet to come: an empty page in the app's frame. */
export function soon(path: string, title: string): Route {
  return {
    path,
    data: { title },
    loadComponent: () => import('@app/shared/components/page/empty.page').then((m) => m.EmptyPage),
  };
}
