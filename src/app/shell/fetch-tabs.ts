import type { Routes } from '@angular/router';
import { TabBarButtons } from '@app/shared/components/tab-bar/tab-bar.types';
import { routes } from './app.routes';

/** Downloads the first page of every tab, so that the first tap on one doesn't wait for a slow network. */
export async function fetchTabs(): Promise<void> {
  await Promise.allSettled([
    import('./has-products.guard'),
    ...TabBarButtons.map(({ link }) => fetchPage(routes, link.split('/'))),
  ]);
}

async function fetchPage(level: Routes, [first = '', ...rest]: readonly string[]): Promise<void> {
  const route = level.find(({ path }) => path === first);
  if (route?.loadChildren) await fetchPage((await route.loadChildren()) as Routes, rest);
  else await route?.loadComponent?.();
}
