import { useEffect } from 'react';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import type { Share } from './shareRecord';

/**
 * Closes a drawer about a question that the other person has accepted meanwhile. Whoever took the question back then would
 * end the share.
 */
export function useEndOnceAccepted(share: Share | undefined): void {
  const hide = useDialogHide();
  const isAccepted = share?.status === SharedDeviceStatus.Accepted;
  useEffect(() => {
    if (isAccepted) hide();
  }, [isAccepted, hide]);
}
