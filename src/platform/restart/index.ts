import { reloadAppAsync } from 'expo';
import { launchLink } from '@/platform/links/launchLink';
import { keepTapForRestart } from './restartTap';
import type { Restart } from './types';

export const restart: Restart = {
  async restartApp({ isReturn = false } = {}) {
    if (isReturn) keepTapForRestart();
    launchLink.markFollowed();
    await reloadAppAsync();
  },
  // Does nothing on phones. They have all of the app's code, so none can be missing.
  restartIfOutdated: async () => {},
};
