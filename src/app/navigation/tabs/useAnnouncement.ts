import { systemLog } from '@/base/log';
import { wait } from '@/base/wait';
import type { AnnouncementContent } from '@/platform/remoteConfig/types';
import { useSliceActions } from '@/state/access/hooks';
import { isAuthenticated } from '@/state/auth/user';
import { useRemoteConfigContent } from '@/state/hooks/useRemoteConfigContent';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/** Delay in ms before the announcement appears, so that the app can finish starting first. */
const DELAY_MS = 2000;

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
    // Don't ask for a review of the app at the same time.
    setShouldIgnoreRating(true);
    await wait(DELAY_MS);
    // Show nothing if the user has a dialog open. The announcement then waits until the next start.
    if (isAuthenticated() && dialogs.getListed().length === 0) await show(currentItemContent);
    setShouldIgnoreRating(false);
  }
  return { showAnnouncement };
}
