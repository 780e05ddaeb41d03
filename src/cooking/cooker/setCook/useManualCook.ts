import { FeatureCompatibilityNameEnum } from '@/base/catalogue/features';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { getStore } from '@/state/access/store';
import { deviceStateSelector } from '@/state/device/selectors';
import { useFeatureCompatibility } from '@/state/device/useFeatureCompatibility';

/** Gives the settings that the app keeps for the cooker as a cook, with new ids each time. */
export function useManualCook(deviceId: string) {
  const { isFeatureSupported } = useFeatureCompatibility();
  return (state = deviceStateSelector(getStore().getState(), { deviceId })) =>
    getSmartCookerCookPayload({
      device: { state },
      isSessionUUIDSupported: isFeatureSupported({
        feature: FeatureCompatibilityNameEnum.SessionUuid,
        deviceId,
      }),
    });
}
