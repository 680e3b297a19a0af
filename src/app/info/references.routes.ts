import { pages, soon } from '@app/core/navigation/pages';

export const referencesRoutes = pages([
  soon('', 'Справки'),
  soon('new', 'Новая справка'),
  soon('group', 'Справки'),
  soon('document', 'Справка'),
  soon('actions', 'Справка'),
]);
