import { expect, it, vi } from 'vitest';
import { closeAllOverlays } from './overlays';

it.each([
  ['an alert without a button stays', 'ion-alert', 0],
  ['a notice without a button goes', 'ion-toast', 1],
])('%s when the app opens another page', async (_, name, times) => {
  const dismiss = vi.fn();
  const overlay = Object.assign(document.createElement(name), { buttons: [], dismiss });
  document.body.append(overlay);
  await closeAllOverlays();
  expect(dismiss).toHaveBeenCalledTimes(times);
  overlay.remove();
});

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
