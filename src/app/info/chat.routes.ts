import { pages, soon } from '@app/core/navigation/pages';

export const chatRoutes = pages([soon('', 'Чат')]);
