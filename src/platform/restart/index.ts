import { reloadAppAsync } from 'expo';
import { launchLink } from '@/platform/links/launchLink';
import { leaveTapToNextStart } from './returnTap';
import type { Restart } from './types';

export const restart: Restart = {
  async restartApp({ isReturn = false } = {}) {
    if (isReturn) leaveTapToNextStart();
    launchLink.noteFollowed();
    await reloadAppAsync();
  },
  // All of the code is on the phone.
  restartIfOutdated: async () => {},
};
