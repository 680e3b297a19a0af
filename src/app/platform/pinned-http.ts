import { registerPlugin } from '@capacitor/core';

interface PinnedHttpPlugin {
  setServerTrustMode(options: { mode: 'pinned' | 'default' }): Promise<void>;
}

const PinnedHttp = registerPlugin<PinnedHttpPlugin>('PinnedHttp');
export const pinnedHttp = {
  setServerTrustMode: (mode: 'pinned' | 'default'): Promise<void> => PinnedHttp.setServerTrustMode({ mode }),
};
