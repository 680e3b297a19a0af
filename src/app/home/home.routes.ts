import { inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { pages } from '@app/core/navigation/pages';
import { SettingsService } from '@app/core/storage/settings.service';
import { network } from '@app/platform/network';

/** On a new phone the guide comes before home. Without a network it can't open, and waits for the next visit. */
const guideGuard: CanActivateFn = async () => {
  const navigation = inject(NavigationService);
  const known = await inject(SettingsService).getSetting('alreadyWasLogged');
  return known || !(await network.isOnline()) || navigation.redirect('/other/guide?home=true');
};

export const homeRoutes = pages([
  { path: '', canActivate: [guideGuard], loadComponent: () => import('./home.page').then((m) => m.HomePage) },
]);
