import { pages, soon } from '@app/core/navigation/pages';

export const otherRoutes = pages([
  soon('', 'Ещё'),
  { path: 'guide', loadComponent: () => import('./guide/guide.page').then((m) => m.GuidePageComponent) },
  soon('settings', 'Настройки'),
  soon('profile', 'Профиль'),
  soon('password-change', 'Смена пароля'),
  soon('notifications', 'Уведомления'),
  soon('url-change', 'Адрес сервера'),
  soon('user-devices', 'Устройства'),
  soon('user-device-info', 'Устройство'),
]);
