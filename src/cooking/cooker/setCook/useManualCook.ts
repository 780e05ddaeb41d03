import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { getCookerRange } from '@/base/catalogue/cookingRanges';
import { FeatureCompatibilityNameEnum } from '@/base/catalogue/features';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { getStore } from '@/state/access/store';
import { deviceStateSelector } from '@/state/device/selectors';
import type { CookState } from '@/state/device/types';
import { useFeatureCompatibility } from '@/state/device/useFeatureCompatibility';

/**
 * A cooker that hasn't cooked yet knows neither time nor temperature, and a cook of no minutes would leave the food raw:
 * until somebody sets them, they are the method's usual ones.
 */
export function withUsualSettings(cook: CookState = {}): CookState {
  const { cookingTime, cookingTemp } = getCookerRange(Number(cook.cooking_method ?? COOKING_METHOD.PRESSURE));
  return {
    ...cook,
    cooking_time: cook.cooking_time || cookingTime?.default,
    target_temp: cook.target_temp || cookingTemp?.default,
  };
}

/** Gives the settings that the app keeps for the cooker as a cook, with new ids each time. */
export function useManualCook(deviceId: string) {
  const { isFeatureSupported } = useFeatureCompatibility();
  return (state = deviceStateSelector(getStore().getState(), { deviceId })) =>
    getSmartCookerCookPayload({
      device: { state: withUsualSettings(state) },
      isSessionUUIDSupported: isFeatureSupported({
        feature: FeatureCompatibilityNameEnum.SessionUuid,
        deviceId,
      }),
    });
}
