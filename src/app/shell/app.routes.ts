import type { Route, Routes } from '@angular/router';
import { pages, soon } from '@app/core/navigation/pages';

const paymentArea: Pick<Route, 'loadChildren'> = {
  loadChildren: () => import('./payment-area.routes').then((m) => m.paymentAreaRoutes),
};

export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'login' },
  ...pages([
    { path: 'login', loadComponent: () => import('./login/login.page').then((m) => m.LoginPage) },
    soon('expired', 'Смена пароля'),
    { path: 'pin', loadComponent: () => import('./pin/pin.page').then((m) => m.PinPage) },
  ]),
  { path: 'home', loadChildren: () => import('@app/home/home.routes').then((m) => m.homeRoutes) },
  ...pages([soon('deprecated', 'Обновление')]),
  { path: 'product', loadChildren: () => import('@app/products/products.routes').then((m) => m.productsRoutes) },
  {
    path: 'operations',
    loadChildren: () => import('@app/operations/operations.routes').then((m) => m.operationsRoutes),
  },
  { path: 'payments', loadChildren: () => import('@app/home/payments.routes').then((m) => m.paymentsRoutes) },
  { path: 'payment', ...paymentArea },
  { path: 'other', loadChildren: () => import('./other-area.routes').then((m) => m.otherAreaRoutes) },
  { path: 'chat', loadChildren: () => import('@app/info/chat.routes').then((m) => m.chatRoutes) },
  { path: 'favourites', loadChildren: () => import('@app/home/favourites.routes').then((m) => m.favouritesRoutes) },
  { path: 'registration', loadChildren: () => import('./registration.routes').then((m) => m.registrationRoutes) },
  { path: 'rfcl', loadChildren: () => import('@app/new-products/rfcl.routes').then((m) => m.rfclRoutes) },
  // Many screens name a payment page by its bare address.
  { path: '', ...paymentArea },
  { path: '', loadChildren: () => import('@app/info/references.routes').then((m) => m.referencesRoutes) },
];
