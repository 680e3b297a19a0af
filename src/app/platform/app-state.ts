import { App } from '@capacitor/app';
import { pluginEvents } from './plugin-events';

export const appState = {
  pause$: pluginEvents<void>((listener) => App.addListener('pause', listener)),
  resume$: pluginEvents<void>((listener) => App.addListener('resume', listener)),

  /** Closes the app. False where an app cannot close itself. */
  exit(): Promise<boolean> {
    return App.exitApp().then(
      () => true,
      () => false,
    );
  },
};
