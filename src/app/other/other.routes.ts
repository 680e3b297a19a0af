import { environment } from '@env';
import { pages } from '@app/core/navigation/pages';

export const otherRoutes = pages([
  { path: '', loadComponent: () => import('./home/other.page').then((m) => m.OtherPage) },
  { path: 'guide', loadComponent: () => import('./guide/guide.page').then((m) => m.GuidePageComponent) },
  { path: 'settings', loadComponent: () => import('./settings/settings.page').then((m) => m.SettingsPage) },
  { path: 'profile', loadComponent: () => import('./profile/profile.page').then((m) => m.ProfilePage) },
  {
    path: 'password-change',
    loadComponent: () => import('./password/password-change.page').then((m) => m.PasswordChangePage),
  },
  {
    path: 'notifications',
    loadComponent: () => import('./notifications/notifications.page').then((m) => m.NotificationsPage),
  },
  {
    path: 'user-devices',
    loadComponent: () => import('./devices/user-devices.component').then((m) => m.UserDevicesComponent),
  },
  {
    path: 'user-device-info',
    loadComponent: () => import('./devices/user-device-info.component').then((m) => m.UserDeviceInfoComponent),
  },
  // Only testers may change the bank's address.
  ...(environment.prodMode
    ? []
    : [
        {
          path: 'url-change',
          loadComponent: () => import('./settings/api-url-change.page').then((m) => m.ApiUrlChangePage),
        },
      ]),
]);
