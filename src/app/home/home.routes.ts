import { pages, soon } from '@app/core/navigation/pages';

export const homeRoutes = pages([soon('', 'Главная')]);
