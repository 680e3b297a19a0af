import { pages, soon } from '@app/core/navigation/pages';

export const rfclRoutes = pages([soon('notification', 'Заявка на кредит'), soon('result', 'Заявка на кредит')]);
