import { Injector } from '@angular/core';
import { ToastController } from '@ionic/angular/toast-controller';
import { expect, it, vi } from 'vitest';
import { NavigationService } from './navigation.service';
import { presentToast } from './toast';

it.each([
  ['on a page of the customer', 'home', false, false, true],
  ['while the lock falls', 'home', true, false, false],
  ['over the PIN page', 'pin', false, false, false],
  ['meant for the PIN page', 'pin', true, true, true],
])('a toast %s', async (_, page, locked, onPinPage, shown) => {
  const toast = { present: vi.fn(), remove: vi.fn(), onWillDismiss: vi.fn().mockResolvedValue({}) };
  const injector = Injector.create({
    providers: [
      { provide: ToastController, useValue: { create: () => Promise.resolve(toast) } },
      { provide: NavigationService, useValue: { current: () => page, locked: () => locked } },
    ],
  });
  await presentToast(injector, { text: 'Готово', kind: 'success', onPinPage });
  expect([toast.present.mock.calls.length, toast.remove.mock.calls.length]).toEqual(shown ? [1, 0] : [0, 1]);
});
