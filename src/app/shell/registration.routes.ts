import { pages, soon } from '@app/core/navigation/pages';

export const registrationRoutes = pages([
  soon('', 'Регистрация'),
  soon('form', 'Регистрация'),
  soon('credentials', 'Регистрация'),
]);
