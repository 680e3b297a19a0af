import { Keyboard, KeyboardResize } from '@capacitor/keyboard';
import { isIos, isNativeBridgeAvailable } from './native';

const typed = 'input, textarea, [contenteditable]';
const untyped =
  '[readonly], [disabled], [inputmode="none"], [type="checkbox"], [type="radio"], [type="range"], [type="file"], [type="button"], [type="submit"]';

const takesText = (target: EventTarget | null): boolean =>
  target instanceof HTMLElement && target.matches(typed) && !target.matches(untyped);

/** What makes room for an iPhone's keyboard: the phone, which shrinks the web view, or the page. */
let mode = KeyboardResize.Native;
let isUp = false;

async function setMode(): Promise<void> {
  if (!isUp && isNativeBridgeAvailable() && isIos()) await Keyboard.setResizeMode({ mode }).catch(() => undefined);
}

/**
 * An iPhone gives the room back in the mode of that moment. If it has taken it in another, the app stays in the upper
 * half of the screen: so the mode changes only once the keyboard has gone.
 */
function watchRoom(): void {
  let timer = 0;
  const come = (event: Event): void => {
    if (!(event as Event & { keyboardHeight?: number }).keyboardHeight) return;
    clearTimeout(timer);
    isUp = true;
  };
  window.addEventListener('keyboardWillShow', come);
  window.addEventListener('keyboardDidShow', come);
  window.addEventListener('keyboardDidHide', () => {
    clearTimeout(timer);
    // One that goes without an animation has given nothing back yet, and the next field may bring it up again.
    timer = window.setTimeout(() => {
      isUp = false;
      void setMode();
    }, 500);
  });
  // The mode outlives a page that the phone has thrown away.
  void setMode();
}

export const keyboard = {
  async hide(): Promise<void> {
    if (isNativeBridgeAvailable()) await Keyboard.hide().catch(() => undefined);
    else if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  },

  /** The page makes room for the keyboard, or the phone does again. Matters on iOS only. */
  leaveRoomToPage(on: boolean): void {
    mode = on ? KeyboardResize.Ionic : KeyboardResize.Native;
    void setMode();
  },

  /**
   * A phone announces its keyboard by the window events "keyboardWillShow" and "keyboardWillHide". With a hardware
   * keyboard, and in a browser, they never come, so they are dispatched here when the focus enters or leaves a field.
   */
  announce(): void {
    const phoneEventTimeoutMs = isNativeBridgeAvailable() ? 500 : 0;
    let timer = 0;
    let ours = false;

    watchRoom();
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
