import { expect, it } from 'vitest';
import { closeAllOverlays } from './overlays';

it('a prompt that is only about to show is closed as soon as it does', async () => {
  const alert = document.createElement('ion-alert');
  // Ionic closes nothing before it shows.
  const dismiss = async (): Promise<boolean> => {
    const shows = !alert.matches('.overlay-hidden');
    if (shows) alert.remove();
    return shows;
  };
  Object.assign(alert, { dismiss }).classList.add('overlay-hidden');
  document.body.append(alert);
  await closeAllOverlays();
  expect(alert.isConnected).toBe(true);
  alert.classList.remove('overlay-hidden');
  alert.dispatchEvent(new Event('didPresent'));
  expect(alert.isConnected).toBe(false);
});
