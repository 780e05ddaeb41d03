import { getStorageBoolean } from '@/state/access/storage';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/** Set once the user wants no more tips before a cook. */
export const ACCESSORY_TIPS_HIDDEN = 'dontShow.accessoryTipsDrawer';

export const areAccessoryTipsHidden = (): boolean => !!getStorageBoolean(ACCESSORY_TIPS_HIDDEN);

/**
 * Shows the tips before a cook, and answers whether the cook may start: the user has closed them or their time ran out.
 * When other code took them away, or they couldn't be drawn, nobody has read the safety note.
 */
export async function readAccessoryTips(tips: DialogProps['AccessoryTipsDrawer']): Promise<boolean> {
  const { data, failed } = await modalPortal.show('AccessoryTipsDrawer', tips).promise;
  return !data && !failed;
}
