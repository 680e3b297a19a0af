import { pages } from '@app/core/navigation/pages';

export const referencesRoutes = pages([
  {
    path: '',
    loadComponent: () => import('./pages/references.component').then((m) => m.ReferencesComponent),
  },
  { path: 'new', loadComponent: () => import('./pages/ref-new.component').then((m) => m.RefNewComponent) },
  {
    path: 'group',
    loadComponent: () => import('./pages/ref-group.component').then((m) => m.RefGroupComponent),
  },
  {
    path: 'document',
    loadComponent: () => import('./form/ref-document.component').then((m) => m.RefDocumentComponent),
  },
  {
    path: 'actions',
    loadComponent: () => import('./pages/ref-actions.component').then((m) => m.RefActionsComponent),
  },
]);
