import { pages } from '@app/core/navigation/pages';

export const referencesRoutes = pages([
  {
    path: '',
    loadComponent: () => import('./references/pages/references.component').then((m) => m.ReferencesComponent),
  },
  { path: 'new', loadComponent: () => import('./references/pages/ref-new.component').then((m) => m.RefNewComponent) },
  {
    path: 'group',
    loadComponent: () => import('./references/pages/ref-group.component').then((m) => m.RefGroupComponent),
  },
  {
    path: 'document',
    loadComponent: () => import('./references/form/ref-document.component').then((m) => m.RefDocumentComponent),
  },
  {
    path: 'actions',
    loadComponent: () => import('./references/pages/ref-actions.component').then((m) => m.RefActionsComponent),
  },
]);
