import { pages, soon } from '@app/core/navigation/pages';

export const otherRoutes = pages([
  { path: '', loadComponent: () => import('./home/other.page').then((m) => m.OtherPage) },
  { path: 'guide', loadComponent: () => import('./guide/guide.page').then((m) => m.GuidePageComponent) },
  soon('settings', 'Настройки'),
  soon('profile', 'Профиль'),
  soon('password-change', 'Смена пароля'),
  soon('notifications', 'Уведомления'),
  soon('url-change', 'Адрес сервера'),
  soon('user-devices', 'Устройства'),
  soon('user-device-info', 'Устройство'),
]);
