import { pages } from '@app/core/navigation/pages';

export const operationsRoutes = pages([
  { path: '', loadComponent: () => import('./page/operations.page').then((m) => m.OperationsPage) },
]);
