/*
 * Gathers what a progress card shows for any kind of appliance: title, device name and icon. Name
 * and category come from the store by the cook's `deviceId`, so the card follows changes there.
 */
import {
  type ByCategory,
  getDeviceName,
  SMART_COOKER_CATEGORY,
  SMART_THERMOMETER_CATEGORY,
  SMART_TOAF_CATEGORY,
} from '@/base/catalogue/appliances';
import { useAppSelector } from '@/state/access/hooks';
import { deviceCategoryIdSelector, deviceNameSelector } from '@/state/device/selectors';
import { getCookTitle } from '@/state/process/cookTitle';
import type { CookProcess } from '@/state/process/types';
import type { IconName } from '@/ui/design/controls/Icon';

const icons: ByCategory<IconName> = {
  [SMART_COOKER_CATEGORY]: 'cooker',
  [SMART_THERMOMETER_CATEGORY]: 'thermometer',
  [SMART_TOAF_CATEGORY]: 'miniOven',
};

export function useCommonProgress({ process }: { process: CookProcess | undefined }) {
  const { deviceId, deviceUsed } = process ?? {};
  // May be empty if the store has no name for the device; the name then derives from the cook's
  // own `deviceUsed`.
  const ownName = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  const category = useAppSelector((state) => deviceCategoryIdSelector(state, { deviceId }));
  return {
    title: getCookTitle(process ?? {}) || 'Manual',
    deviceName: ownName || getDeviceName(deviceUsed),
    icon: icons[category ?? ''],
  };
}
