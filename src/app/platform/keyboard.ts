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

  /** Whether the page makes room for the keyboard, or the phone shrinks the web view. Matters on iOS only. */
  async leaveRoomToPage(on: boolean): Promise<void> {
    if (!isNativeBridgeAvailable()) return;
    const mode = on ? KeyboardResize.Ionic : KeyboardResize.Native;
    await Keyboard.setResizeMode({ mode }).catch(() => undefined);
  },

  /**
   * A phone announces its keyboard by the window events "keyboardWillShow" and "keyboardWillHide". With a hardware
   * keyboard, and in a browser, they never come, so they are dispatched here when the focus enters or leaves a field.
   */
  announce(): void {
    const phoneEventTimeoutMs = isNativeBridgeAvailable() ? 500 : 0;
    let timer = 0;
    let ours = false;

    window.addEventListener('keyboardWillShow', () => clearTimeout(timer));
    document.addEventListener('focusin', ({ target }) => {
      if (!takesText(target)) return;
      clearTimeout(timer);
      timer = window.setTimeout(() => {
        ours = true;
        window.dispatchEvent(Object.assign(new Event('keyboardWillShow'), { keyboardHeight: 0 }));
      }, phoneEventTimeoutMs);
    });
    document.addEventListener('focusout', ({ relatedTarget }) => {
      clearTimeout(timer);
      if (!ours || takesText(relatedTarget)) return;
      // Delayed, so that the layout doesn't move under the tap that took the focus away.
      timer = window.setTimeout(() => {
        ours = false;
        window.dispatchEvent(new Event('keyboardWillHide'));
      }, 150);
    });
  },
};
