/*
 * Maps a device record from the store to the props of the common card, and passes the record's id
 * on to the details screen.
 */
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector } from '@/state/access/hooks';
import { distinctNameSelector } from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';
import { ApplianceViewDeviceListCard } from './ApplianceViewDeviceListCard';

/** An appliance that the user owns. Pressing it opens its details. */
export function MyApplianceList({ device: { device_id, device } }: { device: DeviceRecord }) {
  const navigation = useAppNavigation();
  // The selector's name takes precedence. The record's `device_name` is used if the selector
  // returns null or undefined, but not if it returns an empty string.
  const name = useAppSelector((state) => distinctNameSelector(state, { deviceId: device_id }));
  return (
    <ApplianceViewDeviceListCard
      title={name ?? device?.device_name}
      modelNumber={device?.model_number ?? ''}
      modelVariant={device?.model_variant}
      onPress={() =>
        navigation.navigate(SCREENS.APPLIANCE_DETAILS, {
          deviceId: device_id,
          analytics: { screen_content: device?.device_name, screen_content_id: device_id },
        })
      }
    />
  );
}
