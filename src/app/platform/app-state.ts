import { App } from '@capacitor/app';
import { BehaviorSubject, defer, filter, firstValueFrom, map, merge, timer } from 'rxjs';
import { pluginEvents } from './plugin-events';

const changes$ = pluginEvents<{ isActive: boolean }>((listener) => App.addListener('appStateChange', listener));

// Listened to before the question, so that a change between the two is not missed.
const active$ = merge(
  changes$,
  defer(() => App.getState()),
).pipe(
  filter(({ isActive }) => isActive),
  map(() => true),
);

/** The keypad is dead meanwhile. */
const activeTimeoutMs = 2000;

export const appState = {
  pause$: pluginEvents<void>((listener) => App.addListener('pause', listener)),
  resume$: pluginEvents<void>((listener) => App.addListener('resume', listener)),

  /** Whether a web page of others lies over the app (`openWebWindow`), which hears of no touch and no key meanwhile. */
  underWebPage$: new BehaviorSubject(false),

  /**
   * Whether the app is active, or becomes so within two seconds. To an iPhone it isn't at its "resume" yet: the lock screen
   * is still sliding away. Until then it shows no prompt, and its keychain may be shut, as if nothing were kept.
   */
  isActive: (): Promise<boolean> => firstValueFrom(merge(active$, timer(activeTimeoutMs).pipe(map(() => false)))),

  /** Resolves when it is, however long the phone sleeps before. */
  becomesActive: (): Promise<boolean> => firstValueFrom(active$),

  /** Closes the app. False where an app cannot close itself. */
  exit(): Promise<boolean> {
    return App.exitApp().then(
      () => true,
      () => false,
    );
  },
};
