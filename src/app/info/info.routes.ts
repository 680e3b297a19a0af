import { pages } from '@app/core/navigation/pages';

/** Screens of the tab "Ещё". */
export const infoRoutes = pages([
  {
    path: 'exchange-rates',
    loadComponent: () => import('./rates/exchange-rates.page').then((m) => m.ExchangeRatesPage),
  },
  { path: 'contacts', loadComponent: () => import('./contacts/contacts.page').then((m) => m.ContactsPage) },
  { path: 'contact', loadComponent: () => import('./contacts/contacts.page').then((m) => m.ContactsPage) },
  { path: 'news-view', loadComponent: () => import('./news/news-view.page').then((m) => m.NewsViewPage) },
  { path: 'news-list', loadComponent: () => import('./news/news-list.page').then((m) => m.NewsListPage) },
  { path: 'map', loadComponent: () => import('./map/map.page').then((m) => m.MapPage) },
  {
    path: 'correspondence-list',
    loadComponent: () => import('./letters/correspondence-list.page').then((m) => m.CorrespondenceListPage),
  },
  {
    path: 'correspondence-create',
    loadComponent: () => import('./letters/correspondence-create.page').then((m) => m.CorrespondenceCreatePage),
  },
  {
    path: 'correspondence-view',
    loadComponent: () => import('./letters/correspondence-view.page').then((m) => m.CorrespondenceViewPage),
  },
]);
