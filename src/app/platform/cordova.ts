/** Plug-ins of the older kind. Their scripts are ready only some time after the page's own. */
export function cordovaPlugins<T extends object>(): Promise<T> {
  return new Promise((resolve) => {
    const ready = (): void => resolve((window as unknown as { cordova: T }).cordova);
    document.addEventListener('deviceready', ready, { once: true });
  });
}
