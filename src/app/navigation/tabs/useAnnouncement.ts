import { systemLog } from '@/base/log';
import { wait } from '@/base/wait';
import type { AnnouncementContent } from '@/platform/remoteConfig/types';
import { useSliceActions } from '@/state/access/hooks';
import { isAuthenticated } from '@/state/auth/user';
import { useRemoteConfigContent } from '@/state/hooks/useRemoteConfigContent';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/** The app comes to rest first. */
const DELAY_MS = 2000;

/** Shows the maker's next announcement, if there is one now. */
export function useAnnouncement() {
  const { currentItemContent, markAsShown } = useRemoteConfigContent('announcement_');
  const { setShouldIgnoreRating } = useSliceActions('AppRating');

  async function show(content: AnnouncementContent): Promise<void> {
    systemLog.info('Showing announcement', content);
    const { failed } = await modalPortal.show('AnnouncementModal', content).promise;
    if (failed) return;
    markAsShown();
    systemLog.info('Announcement shown', content);
  }

  async function showAnnouncement(): Promise<void> {
    if (!currentItemContent) return;
    // Nobody should be asked for a review at the same time.
    setShouldIgnoreRating(true);
    await wait(DELAY_MS);
    // A person who reads an alert, or writes in a dialog, gets it at the next start.
    if (isAuthenticated() && dialogs.getListed().length === 0) await show(currentItemContent);
    setShouldIgnoreRating(false);
  }
  return { showAnnouncement };
}
