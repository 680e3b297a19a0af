import { StatusBar, Style } from '@capacitor/status-bar';
import { isNativeBridgeAvailable } from './native';

export const statusBar = {
  /** Gives the status bar dark icons on the colour, such as "#17563b". */
  async show(color: string): Promise<void> {
    if (!isNativeBridgeAvailable()) {
      document.querySelector('meta[name="theme-color"]')?.setAttribute('content', color);
      return;
    }
    await Promise.allSettled([
      StatusBar.setStyle({ style: Style.Light }),
      StatusBar.setBackgroundColor({ color }),
      StatusBar.show(),
    ]);
  },
};
