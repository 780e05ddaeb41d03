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

/** A cook as it is set up by hand. Temperatures are in °F. */
export interface CookingParams {
  targetTemp: number;
  /** Not above the target. */
  removeTemp?: number;
  /** Whole minutes. */
  restTime?: number;
  ambientAlertsTemp?: RangeSelectorModalValue;
  hasFlipNotification: boolean;
  /** From the temperature guide. */
  icon?: GuideIcon;
  name?: string;
  description?: string;
}

/** The alert rules of one probe's cook. Each cook has its own: a hub finds a rule by its id. */
export function makeRules(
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
