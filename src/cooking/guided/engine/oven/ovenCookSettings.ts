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
  /** What the recipe sets. */
  properties: CommandProperties;
  /** Seconds. */
  cookingTime: number;
}

/** A method with the recipe's settings, and the oven's usual ones where the recipe has none. */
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

/** What the oven says at the end of each timer; nothing for a category that it doesn't know. */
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
  /** From the one that is asked about to the recipe's end. */
  steps: readonly RecipeStep[];
  cookingFuncId: string | undefined;
}

/** How many alerts of the oven's cook come from the first of the steps on; none when that has no own. */
export function countAlertsFrom({ steps, cookingFuncId, notificationCategories }: StepAlerts): number {
  const count = (some: readonly RecipeStep[]) =>
    getFullNotificationData({
      actionProperties: getCookTimers(some, cookingFuncId),
      notificationCategories,
    }).length;
  return count(steps.slice(0, 1)) && count(steps);
}

/** What is left of a time, in seconds. The oven speaks up at its end, so it has one. */
export const getRest = (duration: number, spentSec: number) =>
  spentSec === 0 ? duration : Math.max(1, duration - spentSec);

interface GuidedCook {
  properties: CommandProperties;
  cookingTime: number;
  /** What of the first timed step the oven has cooked already. */
  spentSec?: number;
  steps: readonly RecipeStep[] | undefined;
  notificationCategories: readonly NotificationCategoryRecord[];
}

/** The cook of a recipe's section, as the oven takes it; nothing when the recipe doesn't say what to cook. */
export function getGuidedCookingCookSettings({
  properties,
  cookingTime,
  spentSec = 0,
  steps,
  notificationCategories,
}: GuidedCook) {
  const { cooking_method: cookingMethod, cooking_func_id: id } = properties;
  if (!cookingMethod || !steps) return undefined;
  const method = getDefaultMethodValues({ cookingMethod: String(cookingMethod), properties, cookingTime });
  const [next, ...later] = getCookTimers(steps, id);
  const rest = next && { ...next, duration: getRest(next.duration ?? 0, spentSec) };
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
