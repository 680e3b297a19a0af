import { registerPlugin } from '@capacitor/core';

/** What is used of @capacitor/screen-reader. */
interface ScreenReaderPlugin {
  /** On Android: whether touches explore the screen, so that they don't reach the app. */
  isEnabled(): Promise<{ value: boolean }>;
}

const ScreenReader = registerPlugin<ScreenReaderPlugin>('ScreenReader', {
  // No browser tells.
  web: { isEnabled: () => Promise.resolve({ value: false }) },
});

export const screenReader = {
  /** Whether VoiceOver or TalkBack is on, which keep most of his touches to themselves. */
  isOn: (): Promise<boolean> =>
    ScreenReader.isEnabled().then(
      ({ value }) => value,
      () => false,
    ),
};
