import { Keyboard, KeyboardResize } from '@capacitor/keyboard';
import { isNativeBridgeAvailable } from './native';

const typed = 'input, textarea, [contenteditable]';
const untyped =
  '[readonly], [disabled], [inputmode="none"], [type="checkbox"], [type="radio"], [type="range"], [type="file"], [type="button"], [type="submit"]';

const takesText = (target: EventTarget | null): boolean =>
  target instanceof HTMLElement && target.matches(typed) && !target.matches(untyped);

export const keyboard = {
  async hide(): Promise<void> {
    if (isNativeBridgeAvailable()) await Keyboard.hide().catch(() => undefined);
    else if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  },

  /** Who makes room for it: the page itself, or the phone by a smaller web view. Only iPhones ask. */
  async leaveRoomToPage(on: boolean): Promise<void> {
    if (!isNativeBridgeAvailable()) return;
    const mode = on ? KeyboardResize.Ionic : KeyboardResize.Native;
    await Keyboard.setResizeMode({ mode }).catch(() => undefined);
  },

  /**
   * A phone announces its keyboard by the window events "keyboardWillShow" and "keyboardWillHide". With a keyboard of
   * keys, and in a browser, nothing does; what waits for the events gets them here, from the focus.
   */
  announce(): void {
    const patience = isNativeBridgeAvailable() ? 500 : 0;
    let timer = 0;
    let ours = false;

    window.addEventListener('keyboardWillShow', () => clearTimeout(timer));
    document.addEventListener('focusin', ({ target }) => {
      if (!takesText(target)) return;
      clearTimeout(timer);
      timer = window.setTimeout(() => {
        ours = true;
        window.dispatchEvent(Object.assign(new Event('keyboardWillShow'), { keyboardHeight: 0 }));
      }, patience);
    });
    document.addEventListener('focusout', ({ relatedTarget }) => {
      clearTimeout(timer);
      if (!ours || takesText(relatedTarget)) return;
      // The tap that closes it must still find its button in place.
      timer = window.setTimeout(() => {
        ours = false;
        window.dispatchEvent(new Event('keyboardWillHide'));
      }, 150);
    });
  },
};
