import { SMART_TOAF_CATEGORY } from '@/base/catalogue/appliances';
import { useFirmwareUpdateStatus } from '@/devices/management/useFirmwareUpdate';
import { useAppSelector } from '@/state/access/hooks';
import { deviceCategoryIdSelector } from '@/state/device/selectors';
import { useLeavingWithAppliance } from '@/state/hooks/useLeaving';
import { CookerOrHubFirmware } from './CookerOrHubFirmware';
import { OvenFirmware } from './OvenFirmware';
import type { FirmwarePageProps } from './useFirmwarePage';

/** The firmware of an appliance that is set up: which it has, and the way to the next. */
export function FirmwareUpdateFromMore({ route }: FirmwarePageProps) {
  const deviceId = route.params?.deviceId ?? '';
  const category = useAppSelector((state) => deviceCategoryIdSelector(state, { deviceId }));
  useFirmwareUpdateStatus(deviceId);
  useLeavingWithAppliance(deviceId);
  return category === SMART_TOAF_CATEGORY ? (
    <OvenFirmware route={route} />
  ) : (
    <CookerOrHubFirmware route={route} />
  );
}
