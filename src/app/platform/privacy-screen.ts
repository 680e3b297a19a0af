import { PrivacyScreen } from '@capacitor/privacy-screen';
import { appState } from './app-state';
import { isIos, isNativeBridgeAvailable } from './native';

export const privacyScreen = {
  /** From now on nothing of the app is to be seen in the phone's list of open apps. */
  async enable(): Promise<void> {
    if (isNativeBridgeAvailable()) {
      // An Android phone needs no page for that: its project sees to it.
      if (isIos()) await PrivacyScreen.enable({ ios: { blurEffect: 'none' } });
      return;
    }
    // In front of everything, open dialogs included.
    const cover = document.createElement('div');
    cover.id = 'privacy-screen';
    cover.popover = 'manual';
    cover.style.cssText = 'width: 100%; height: 100%; border: 0; background: var(--app-canopy)';
    document.body.append(cover);
    appState.pause$.subscribe(() => cover.showPopover());
    appState.resume$.subscribe(() => cover.hidePopover());
  },
};
