import { TestBed } from '@angular/core/testing';
import { AlertController } from '../navigation/overlay-controllers';
import { expect, it } from 'vitest';
import { AppHelper } from './app-helper.service';

it('shows one alert about the network at a time; only away from the sign-in pages can it be closed', async () => {
  const shown: { header: string; buttons: unknown[]; backdropDismiss?: boolean }[] = [];
  const create = async (options: (typeof shown)[number]) => ({
    ...options,
    present: async () => void shown.push(options),
    dismiss: async () => void shown.splice(shown.indexOf(options), 1),
  });
  TestBed.configureTestingModule({ providers: [{ provide: AlertController, useValue: { create } }] });
  const app = TestBed.inject(AppHelper);

  await app.showDisconnectedAlert();
  expect(shown).toMatchObject([{ header: 'Интернет недоступен', buttons: [], backdropDismiss: false }]);
  await app.showConnectedAlert();
  expect(shown).toMatchObject([{ header: 'Интернет доступен', backdropDismiss: false }]);
  await app.showDisconnectedAlert(false);
  expect(shown).toMatchObject([{ buttons: ['Закрыть'], backdropDismiss: false }]);
  app.blockedNetworkDisconnectedAlert$.next(false);
  await Promise.all([app.showConnectedAlert(), app.showDisconnectedAlert()]);
  expect(shown).toMatchObject([{ header: 'Интернет недоступен', buttons: ['Закрыть'], backdropDismiss: true }]);
});
