import { cookingFunctions } from '@/base/catalogue/cookingFunctions';
import type { CookingMethod } from '@/base/catalogue/ovenCodes';
import { omitUnset } from '@/base/omitUnset';
import { randomUuid } from '@/base/randomIds';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import type { NotificationCategoryRecord } from '@/state/device/types';
import { StepActionCommandEnum } from '@/state/guidedCooking/model';
import type { CommandProperties, RecipeStep } from '@/state/recipe/types';

interface Method {
  cookingMethod: string;
  /** Settings from the recipe. */
  properties: CommandProperties;
  /** In seconds. */
  cookingTime: number;
}

/**
 * Returns a cooking method with the recipe's settings. Settings that the recipe doesn't have get the oven's defaults.
 */
export function getDefaultMethodValues({ cookingMethod, properties, cookingTime }: Method) {
  const { settings } = cookingFunctions[cookingMethod as CookingMethod];
  const { target_cavity_temp, temp_level, fan_speed, rack_position } = settings;
  return omitUnset({
    method_id: randomUuid(),
    cooking_method: cookingMethod,
    cooking_time: cookingTime,
    target_cavity_temp:
      target_cavity_temp &&
      (properties.target_cavity_temp ?? target_cavity_temp[TEMP_UNIT.FAHRENHEIT].default),
    temp_level: temp_level && (properties.temp_level ?? temp_level.default),
    fan_speed: fan_speed && (properties.fan_speed ?? fan_speed.default),
    rack_position: properties.rack_position ?? rack_position,
  });
}

interface Timers {
  actionProperties: readonly CommandProperties[];
  notificationCategories: readonly NotificationCategoryRecord[];
}

/** Returns the oven's alerts at the end of each timer. Timers with an unknown alert category have none. */
export const getFullNotificationData = ({ actionProperties, notificationCategories }: Timers) =>
  actionProperties.flatMap(({ notification_category, duration, audio_clips }) => {
    const category = notificationCategories.find(
      (known) =>
        notification_category !== undefined &&
        String(known.notification_category) === String(notification_category),
    );
    if (!category) return [];
    const { description, display_text, short_display_text, reminder_time } = category;
    return omitUnset({
      notification_id: randomUuid(),
      description,
      display_text,
      short_display_text,
      notification_category: category.notification_category_text,
      timer: duration,
      audio_clips: audio_clips ?? category.audio_clips,
      reminder: reminder_time || undefined,
    });
  });

const getCookTimers = (steps: readonly RecipeStep[], cookingFuncId: string | undefined) =>
  steps.flatMap(({ steps_actions: actions = [] }) => {
    const { properties: timer } =
      actions.find(({ value }) => value.command === StepActionCommandEnum.CookingTimer)?.value ?? {};
    return timer && timer.cooking_func_id === cookingFuncId ? [timer] : [];
  });

interface StepAlerts extends Pick<Timers, 'notificationCategories'> {
  /** The step whose alerts are counted, and all steps after it. */
  steps: readonly RecipeStep[];
  cookingFuncId: string | undefined;
}

/** Counts the alerts that the oven still has to send during these steps. 0 if the first step has none. */
export function countRemainingAlerts({ steps, cookingFuncId, notificationCategories }: StepAlerts): number {
  const count = (some: readonly RecipeStep[]) =>
    getFullNotificationData({
      actionProperties: getCookTimers(some, cookingFuncId),
      notificationCategories,
    }).length;
  return count(steps.slice(0, 1)) && count(steps);
}

/**
 * Returns the remaining part of `duration`, in seconds. At least 1, so that the oven still sends its alert at the end.
 */
export const getUnspentTime = (duration: number, spentSec: number) =>
  spentSec === 0 ? duration : Math.max(1, duration - spentSec);

interface GuidedCook {
  properties: CommandProperties;
  cookingTime: number;
  /** Seconds that the oven has already cooked of the first timed step. */
  spentSec?: number;
  steps: readonly RecipeStep[] | undefined;
  notificationCategories: readonly NotificationCategoryRecord[];
}

/** Returns the cook of a recipe's section in the oven's format. Undefined if the recipe has no known cooking method. */
export function getGuidedCookingCookSettings({
  properties,
  cookingTime,
  spentSec = 0,
  steps,
  notificationCategories,
}: GuidedCook) {
  const { cooking_method: cookingMethod, cooking_func_id: id } = properties;
  if (!(String(cookingMethod) in cookingFunctions) || !steps) return undefined;
  const method = getDefaultMethodValues({ cookingMethod: String(cookingMethod), properties, cookingTime });
  const [next, ...later] = getCookTimers(steps, id);
  const rest = next && { ...next, duration: getUnspentTime(next.duration ?? 0, spentSec) };
  return {
    cooking_methods: [
      {
        ...method,
        cooking_state_notifications: getFullNotificationData({
          actionProperties: rest ? [rest, ...later] : [],
          notificationCategories,
        }),
      },
    ],
    keep_warm: false,
  };
}
