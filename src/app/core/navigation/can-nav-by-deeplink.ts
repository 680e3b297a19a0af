import { inject } from '@angular/core';
import { AuthService } from '../auth/auth.service';
import { NavigationService } from './navigation.service';

const signInPages = ['', 'login', 'pin'];

/**
 * Whether something from outside, a link or a push, may change the page now: not before the customer has signed in, not
 * past the inactivity lock, and not once the version is known to be outdated. Called where a service is created.
 */
export function canNavByDeeplink(): () => boolean {
  const auth = inject(AuthService);
  const navigation = inject(NavigationService);
  return () => auth.checkUserLogon() && !signInPages.includes(navigation.current()) && !navigation.locked();
}
