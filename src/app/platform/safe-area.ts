import { registerPlugin } from '@capacitor/core';

interface SafeAreaPlugin {
  getSystemDimensions(): Promise<{ navigationBarHeight: number }>;
}

const SafeArea = registerPlugin<SafeAreaPlugin>('SafeArea', {
  web: { getSystemDimensions: () => Promise.resolve({ navigationBarHeight: 0 }) },
});

export const safeArea = {
  /** The height of Android's navigation bar, in physical pixels. */
  navigationBarHeight: async (): Promise<number> => (await SafeArea.getSystemDimensions()).navigationBarHeight,
};
