import { pages, soon } from '@app/core/navigation/pages';

export const paymentsRoutes = pages([soon('', 'Платежи и переводы')]);
