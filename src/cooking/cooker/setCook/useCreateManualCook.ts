import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { getCookerRange } from '@/base/catalogue/cookingRanges';
import { FeatureCompatibilityNameEnum } from '@/base/catalogue/features';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { getStore } from '@/state/access/store';
import { deviceStateSelector } from '@/state/device/selectors';
import type { CookerState } from '@/state/device/types';
import { useFeatureCompatibility } from '@/state/device/useFeatureCompatibility';

/**
 * Adds the method's default time and temperature if they aren't set. A new cooker reports neither, and a cook without a
 * time would leave the food raw.
 */
export function withDefaultSettings(cook: CookerState = {}): CookerState {
  const { cookingTime, cookingTemp } = getCookerRange(Number(cook.cooking_method ?? COOKING_METHOD.PRESSURE));
  return {
    ...cook,
    cooking_time: cook.cooking_time || cookingTime?.default,
    target_temp: cook.target_temp || cookingTemp?.default,
  };
}

/**
 * Returns a function that creates the data of a cook from the settings that the app has stored for the cooker. Each
 * call creates new ids.
 */
export function useCreateManualCook(deviceId: string) {
  const { isFeatureSupported } = useFeatureCompatibility();
  return (state = deviceStateSelector(getStore().getState(), { deviceId })) =>
    getSmartCookerCookPayload({
      device: { state: withDefaultSettings(state) },
      isSessionUUIDSupported: isFeatureSupported({
        feature: FeatureCompatibilityNameEnum.SessionUuid,
        deviceId,
      }),
    });
}
