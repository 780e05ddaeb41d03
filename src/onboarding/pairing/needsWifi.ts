import { SMART_TOAF_CATEGORY } from '@/base/catalogue/appliances';
import { checkIsWifiRequiredFromOnboarding } from '@/base/catalogue/features';
import { btUniqueDeviceSelector } from '@/state/bluetooth/selectors';
import { featureCompatibilitiesSelector } from '@/state/device/selectors';
import type { RootState } from '@/state/slices';

/** Whether the paired appliance needs a Wi-Fi network. Such an appliance is only registered when it joins a network. */
export function needsWifi(state: RootState, deviceId: string, deviceCategory?: string): boolean {
  const device = btUniqueDeviceSelector(state)[deviceId] ?? {};
  if (deviceCategory !== SMART_TOAF_CATEGORY) return Boolean(device.is_wifi_required);
  return checkIsWifiRequiredFromOnboarding({
    device,
    compatibilities: featureCompatibilitiesSelector(state),
    appVersion: state.App.deviceInfo.APP_VERSION,
  });
}
