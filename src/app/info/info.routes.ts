import type { Routes } from '@angular/router';
import { pages, soon } from '@app/core/navigation/pages';

const references: Routes = [
  { path: 'references', loadChildren: () => import('./references.routes').then((m) => m.referencesRoutes) },
];

/** Screens of the other tab. */
export const infoRoutes = pages([
  soon('exchange-rates', 'Курсы валют'),
  soon('contacts', 'Контакты'),
  soon('contact', 'Контакты'),
  soon('news-view', 'Новости'),
  soon('news-list', 'Новости'),
  soon('map', 'Офисы и банкоматы'),
  soon('correspondence-list', 'Письма'),
  soon('correspondence-create', 'Новое письмо'),
  soon('correspondence-view', 'Письмо'),
  ...references,
]);

/** Screens of the payment area. */
export const infoPaymentRoutes = references;
