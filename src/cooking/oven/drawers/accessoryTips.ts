import { getStorageBoolean } from '@/state/access/storage';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/** Storage key. It is set when the user has turned off the tips. */
export const ACCESSORY_TIPS_HIDDEN = 'dontShow.accessoryTipsDrawer';

export const areAccessoryTipsHidden = (): boolean => !!getStorageBoolean(ACCESSORY_TIPS_HIDDEN);

/**
 * Shows the tips before a cook. Returns true if the cook may start: the user has closed the tips, or their time ran
 * out. Returns false if other code closed the drawer or it failed to render, because the user may have missed a safety
 * alert.
 */
export async function showAccessoryTips(tips: DialogProps['AccessoryTipsDrawer']): Promise<boolean> {
  const { data, failed } = await modalPortal.show('AccessoryTipsDrawer', tips).promise;
  return !data && !failed;
}
