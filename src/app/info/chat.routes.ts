import { pages } from '@app/core/navigation/pages';

export const chatRoutes = pages([
  { path: '', loadComponent: () => import('./chat/chat.page').then((m) => m.ChatPage) },
]);
