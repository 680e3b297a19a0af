import { pages, soon } from '@app/core/navigation/pages';

export const operationsRoutes = pages([soon('', 'История')]);
