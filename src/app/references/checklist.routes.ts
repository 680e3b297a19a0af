import { pages } from '@app/core/navigation/pages';

/** The list of references in the tab "Ещё". */
export const checklistRoutes = pages([
  { path: 'references', loadComponent: () => import('./checklist/references.page').then((m) => m.ReferencesPage) },
]);
