import { pages, soon } from '@app/core/navigation/pages';

export const favouritesRoutes = pages([
  soon('', 'Избранное'),
  soon('edit', 'Избранное'),
  soon('plan', 'Регулярный платёж'),
  soon('reorder', 'Избранное'),
  soon('created', 'Избранное'),
]);
