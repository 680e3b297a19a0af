import { pages, soon } from '@app/core/navigation/pages';

export const favouritesRoutes = pages([
  soon('', 'Избранное'),
  soon('edit', 'Избранное'),
  soon('plan', 'Регулярный платёж'),
  soon('reorder', 'Избранное'),
  {
    path: 'created',
    loadComponent: () => import('./favourites/template-created.page').then((m) => m.TemplateCreatedPage),
  },
]);
