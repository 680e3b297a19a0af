import { Capacitor } from '@capacitor/core';
import { afterEach, expect, it, vi } from 'vitest';
import { environment } from '@env';
import { appState } from './app-state';
import { openWebWindow } from './web-window';

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

it.each([
  ['javascript:alert(1)//https://provider.example', false],
  ['data:text/html,pay', false],
  ['/pay', false],
  ['http://provider.example/pay', true],
])('opens no window for %s', async (url, production) => {
  vi.spyOn(environment, 'production', 'get').mockReturnValue(production);
  await expect(openWebWindow(url)).rejects.toThrow('Insecure address');
  expect(document.querySelector('iframe')).toBeNull();
});

it.each([
  ['tells', 'exit'],
  ['does not tell', 'nothing'],
])('on a phone that %s of its end reports each address before it is loaded, and closes once', async (_, event) => {
  vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true);
  const listeners = new Map<string, (event: { url: string }) => void>();
  const plugin = { addEventListener: listeners.set.bind(listeners), close: vi.fn(() => tell(event)) };
  const tell = (event: string, url = ''): void => listeners.get(event)?.({ url });
  const open = vi.fn(() => plugin);
  vi.stubGlobal('cordova', { InAppBrowser: { open } });

  const opened = await openWebWindow('https://provider.example/pay');
  expect(open).toHaveBeenCalledWith('https://provider.example/pay', '_blank', expect.stringContaining('Закрыть'));
  const heard: string[] = [];
  opened.addresses$.subscribe({ next: (address) => heard.push(address), complete: () => heard.push('closed') });
  tell('loadstart', 'https://provider.example/code');
  expect(appState.underWebPage$.value).toBe(true);
  await opened.close();
  expect(appState.underWebPage$.value).toBe(false);
  await opened.close();
  expect(heard).toEqual(['https://provider.example/code', 'closed']);
  expect(plugin.close).toHaveBeenCalledOnce();
});
