import type { GuideIcon } from '@/base/catalogue/temperatureGuide';
import { PRESET_ICON_BASE_URL } from '@/base/mediaHosts';
import { omitUnset } from '@/base/omitUnset';
import {
  generateCookingStateNotifications,
  generateCookingStateNotificationsPayload,
  generateSessionNotifications,
} from '@/devices/cooks/alertRules';
import type { NotificationCategoryRecord } from '@/state/device/types';
import type { RangeSelectorModalValue } from '@/ui/shared/selectors/validators';

/** Settings of a manual cook. Temperatures are in °F. */
export interface CookingParams {
  targetTemp: number;
  /** Temperature at which the food is removed from the heat. Not above the target. */
  removeTemp?: number;
  /** In whole minutes. */
  restTime?: number;
  ambientAlertsTemp?: RangeSelectorModalValue;
  hasFlipNotification: boolean;
  /** Food that the user has chosen in the temperature guide. */
  icon?: GuideIcon;
  name?: string;
  description?: string;
}

/**
 * Creates the alert rules for one probe's cook. Each cook needs its own rules, because hubs identify a rule by its id.
 */
export function createAlertRules(
  { ambientAlertsTemp: { bottom = 0, top = 0 } = {}, ...params }: CookingParams,
  notificationCategories: readonly NotificationCategoryRecord[] | undefined,
) {
  const data = generateCookingStateNotificationsPayload({ setTempParams: params });
  return {
    cooking_state_notifications: generateCookingStateNotifications({ data, notificationCategories }),
    session_notifications: generateSessionNotifications({
      setTempData: { ambientRise: top, ambientDrop: bottom },
      notificationCategories,
    }),
  };
}

export const describeFood = ({ icon, name, description }: CookingParams) =>
  omitUnset({ icon: icon && `${PRESET_ICON_BASE_URL}/${icon}.png`, name, description });
