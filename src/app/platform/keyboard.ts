import { Keyboard } from '@capacitor/keyboard';
import { isNativeBridgeAvailable } from './native';

/** The phone announces the keyboard by the window events "keyboardWillShow" and "keyboardWillHide". */
export const keyboard = {
  async hide(): Promise<void> {
    if (isNativeBridgeAvailable()) await Keyboard.hide().catch(() => undefined);
    else if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  },
};
