import type { Route, Routes } from '@angular/router';
import { pages } from '@app/core/navigation/pages';
import { hasProductsGuard, networkGuard } from './area.guards';
import { canEnterPinGuard, storageReadyGuard } from './sign-in.guards';

const online: Pick<Route, 'canActivateChild'> = { canActivateChild: [networkGuard] };
/** The network first: without it nobody can say whether there are products. */
const paying: Pick<Route, 'canActivateChild'> = { canActivateChild: [networkGuard, hasProductsGuard] };

const paymentArea: Pick<Route, 'loadChildren'> = {
  loadChildren: () => import('./payment-area.routes').then((m) => m.paymentAreaRoutes),
};

export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'login' },
  ...pages([
    {
      path: 'login',
      canActivate: [storageReadyGuard, canEnterPinGuard],
      loadComponent: () => import('./login/login.page').then((m) => m.LoginPage),
    },
    {
      path: 'expired',
      loadComponent: () => import('./expired/password-expired.page').then((m) => m.PasswordExpiredPage),
    },
    { path: 'pin', loadComponent: () => import('./pin/pin.page').then((m) => m.PinPage) },
  ]),
  { path: 'home', loadChildren: () => import('@app/home/home.routes').then((m) => m.homeRoutes) },
  ...pages([
    {
      path: 'deprecated',
      loadComponent: () => import('./deprecated/deprecated.page').then((m) => m.DeprecatedPage),
    },
  ]),
  // What became of an order has no guard: the network may go right after the bank's answer.
  {
    path: 'payment/gis-document-payment-result',
    loadChildren: () => import('@app/gis/gis.routes').then((m) => m.gisResultRoutes),
  },
  {
    path: 'favourites/created',
    loadChildren: () => import('@app/home/favourites.routes').then((m) => m.favouriteResultRoutes),
  },
  {
    path: 'product',
    ...online,
    loadChildren: () => import('@app/products/products.routes').then((m) => m.productsRoutes),
  },
  {
    path: 'operations',
    ...online,
    loadChildren: () => import('@app/operations/operations.routes').then((m) => m.operationsRoutes),
  },
  {
    path: 'payments',
    ...paying,
    loadChildren: () => import('@app/home/payments.routes').then((m) => m.paymentsRoutes),
  },
  { path: 'payment', ...paying, ...paymentArea },
  { path: 'other', ...online, loadChildren: () => import('./other-area.routes').then((m) => m.otherAreaRoutes) },
  { path: 'chat', ...online, loadChildren: () => import('@app/info/chat.routes').then((m) => m.chatRoutes) },
  {
    path: 'favourites',
    ...online,
    loadChildren: () => import('@app/home/favourites.routes').then((m) => m.favouritesRoutes),
  },
  { path: 'registration', loadChildren: () => import('./registration.routes').then((m) => m.registrationRoutes) },
  { path: 'rfcl', loadChildren: () => import('@app/new-products/rfcl.routes').then((m) => m.rfclRoutes) },
  // Many screens open a payment page without the prefix "payment".
  { path: '', ...paymentArea },
  { path: '', loadChildren: () => import('@app/references/references.routes').then((m) => m.referencesRoutes) },
];
