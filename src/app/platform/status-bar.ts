import { SystemBarType, SystemBars, SystemBarsStyle } from '@capacitor/core';
import { StatusBar, Style } from '@capacitor/status-bar';
import { isNativeBridgeAvailable } from './native';

export const statusBar = {
  /** Shows it in the colour, such as "#17563b", or above the page, whose top is dark. */
  show(color: string): void {
    if (!isNativeBridgeAvailable()) {
      document.querySelector('meta[name="theme-color"]')?.setAttribute('content', color);
      return;
    }
    void StatusBar.show();
    statusBar.watch((isAbovePage) => {
      void StatusBar.setBackgroundColor({ color: isAbovePage ? '#00000000' : color });
      // On Android each of the two brings its own style back when the phone is turned.
      void StatusBar.setStyle({ style: isAbovePage ? Style.Dark : Style.Light });
      void SystemBars.setStyle({
        style: isAbovePage ? SystemBarsStyle.Dark : SystemBarsStyle.Light,
        bar: SystemBarType.StatusBar,
      });
    });
  },

  /**
   * Reports whether the page lies under the phone's status bar. On Android that depends on the web view, which learns of
   * it only after the first page has been shown.
   */
  watch(report: (isAbovePage: boolean) => void): void {
    const probe = document.createElement('div');
    probe.style.cssText = 'position: fixed; visibility: hidden; width: 1px; height: env(safe-area-inset-top)';
    document.body.append(probe);
    new ResizeObserver((entries) => report(entries.some(({ contentRect }) => contentRect.height > 0))).observe(probe);
  },
};
