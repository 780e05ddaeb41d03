import { systemLog } from '@/base/log';
import { wait } from '@/base/wait';
import { useSliceActions } from '@/state/access/hooks';
import { useRemoteConfigContent } from '@/state/hooks/useRemoteConfigContent';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/** The app comes to rest first. */
const DELAY_MS = 2000;

/** Shows the maker's next announcement, if there is one now. */
export function useAnnouncement() {
  const { currentItemContent, markAsShown } = useRemoteConfigContent('announcement_');
  const { setShouldIgnoreRating } = useSliceActions('AppRating');

  async function showAnnouncement(): Promise<void> {
    if (!currentItemContent) return;
    // Nobody should be asked for a review at the same time.
    setShouldIgnoreRating(true);
    await wait(DELAY_MS);
    systemLog.info('Showing announcement', currentItemContent);
    const { failed } = await modalPortal.show('AnnouncementModal', currentItemContent).promise;
    if (!failed) {
      markAsShown();
      systemLog.info('Announcement shown', currentItemContent);
    }
    setShouldIgnoreRating(false);
  }
  return { showAnnouncement };
}
