import { pages, soon } from '@app/core/navigation/pages';

export const documentsRoutes = pages([soon('confirm', 'Подтверждение'), soon('successful-payment', 'Успешно')]);
