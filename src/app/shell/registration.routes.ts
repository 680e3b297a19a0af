import { pages } from '@app/core/navigation/pages';

export const registrationRoutes = pages([
  {
    path: '',
    loadComponent: () => import('./registration/registration-modes.page').then((m) => m.RegistrationModesPage),
  },
  {
    path: 'form',
    loadComponent: () => import('./registration/registration-form.page').then((m) => m.RegistrationFormPage),
  },
  {
    path: 'credentials',
    loadComponent: () =>
      import('./registration/registration-credentials.page').then((m) => m.RegistrationCredentialsPage),
  },
]);
