/*
 * Keeps the firmware status of the routed appliance up to date, lets a shared hook close the
 * screen, and picks one of two designs by the appliance's category.
 */
import { SMART_TOAF_CATEGORY } from '@/base/catalogue/appliances';
import { useFirmwareUpdateStatus } from '@/devices/management/useFirmwareUpdate';
import { useAppSelector } from '@/state/access/hooks';
import { deviceCategoryIdSelector } from '@/state/device/selectors';
import { useCloseScreenWithAppliance } from '@/state/hooks/useCloseScreenWhen';
import { CookerOrHubFirmware } from './CookerOrHubFirmware';
import { OvenFirmware } from './OvenFirmware';
import type { FirmwarePageProps } from './useFirmwarePage';

/** Firmware page of an appliance that has been set up. Shows the current version and offers the next one. */
export function FirmwareUpdateFromMore({ route }: FirmwarePageProps) {
  // The hooks below run on each render and need a string, even if the route has no params.
  const deviceId = route.params?.deviceId ?? '';
  const category = useAppSelector((state) => deviceCategoryIdSelector(state, { deviceId }));
  useFirmwareUpdateStatus(deviceId);
  useCloseScreenWithAppliance(deviceId);
  // The route is handed on whole, because the page hook also reads `popToTop` from it.
  return category === SMART_TOAF_CATEGORY ? (
    <OvenFirmware route={route} />
  ) : (
    <CookerOrHubFirmware route={route} />
  );
}
