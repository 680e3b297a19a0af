import { pages } from '@app/core/navigation/pages';

/** What became of a favourite. */
export const favouriteResultRoutes = pages([
  {
    path: '',
    loadComponent: () => import('./favourites/template-created.page').then((m) => m.TemplateCreatedPage),
  },
]);

export const favouritesRoutes = pages([
  { path: '', loadComponent: () => import('./favourites/favourites.page').then((m) => m.FavouritesPage) },
  { path: 'edit', loadComponent: () => import('./favourites/edit-template.page').then((m) => m.EditTemplatePage) },
  { path: 'plan', loadComponent: () => import('./favourites/plan-template.page').then((m) => m.PlanTemplatePage) },
  {
    path: 'reorder',
    loadComponent: () => import('./favourites/reorder-templates.page').then((m) => m.ReorderTemplatesPage),
  },
]);
