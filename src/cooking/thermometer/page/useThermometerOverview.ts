/*
 * Builds the list of steps that explains a cook, from placing the food to the finished meal. The
 * texts come from the hub's alert rules, and the statuses from the rule that the hub is following.
 * Both lists are built from the same alert steps in the same order and joined by index, so a
 * change to one needs the same change in the other.
 */
import { useMemo } from 'react';
import { NOTIFICATION_CATEGORY_NUM } from '@/base/catalogue/notificationCategories';
import { getAlertSteps } from '@/cooking/thermometer/state/cookProgress';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useTranslation } from '@/i18n/useTranslation';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { getAlertTemperature } from '@/state/process/readAlertRules';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import type { CookOverviewStep } from '@/ui/shared/modal/dialogProps';

export const StepStatus = { Past: 'past', Current: 'current', Future: 'future' } as const;
/**
 * Union of the three values above, so the constant and its type can't drift apart.
 */
type StepStatus = (typeof StepStatus)[keyof typeof StepStatus];

interface Cook {
  cookingStateNotifications?: readonly CookingStateNotification[];
  /** Id of the rule that the hub is following. */
  stateNotificationId: string | undefined;
  /**
   * The food hasn't been put on the heat yet, so the first entry is the current one.
   */
  isStart?: boolean;
  isFinished?: boolean;
}

/** Returns one status for putting the food on the heat, one for each step, and one for the end. */
export function getStepStatuses({
  cookingStateNotifications,
  stateNotificationId,
  isStart,
  isFinished,
}: Cook): StepStatus[] {
  const steps = getAlertSteps(cookingStateNotifications);
  // Gives -1 for an unknown or missing rule. No index is below that, so all steps count as future
  // unless the cook has finished.
  const current = steps.findIndex(({ notification_id }) => notification_id === stateNotificationId);
  return [
    isStart ? StepStatus.Current : StepStatus.Past,
    ...steps.map((_, index) => {
      // The rule with which the hub ends the cook isn't a step, so no step is current when the cook has finished.
      if (index < current || isFinished) return StepStatus.Past;
      // The hub may already follow the first rule before the food is on the heat. That step then
      // stays in the future, so that only placing the food is current.
      return index === current && !isStart ? StepStatus.Current : StepStatus.Future;
    }),
    isFinished ? StepStatus.Current : StepStatus.Future,
  ];
}

/** Steps of a cook, from the heat to the table. */
export function useThermometerOverview(cook: Cook): { steps: CookOverviewStep[] } {
  // Taken apart so that the memo below depends on the single values. A caller may then pass a new
  // object with each render.
  const { cookingStateNotifications, stateNotificationId, isStart, isFinished } = cook;
  const { t } = useTranslation('components', { keyPrefix: 'thermometerActiveCook' });
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const steps = useMemo(() => {
    const describe = (rule: CookingStateNotification): Omit<CookOverviewStep, 'status'> => {
      const { notification_category: notificationCategory, timer: time } = rule;
      // Resting is described by its duration, which is already part of the text, so this step
      // returns no separate time.
      if (notificationCategory === NOTIFICATION_CATEGORY_NUM.REST_TIME_COMPLETE) {
        const description = t('restFoodDescription', { time, minutesDisplay: 'always' });
        return { title: t('restFood'), description };
      }
      // A rule may have no temperature. Its step then gets the general description for its
      // category.
      const temp = getAlertTemperature(rule);
      const temperature = temp === undefined ? undefined : formatTemperature({ temp, tempUnit });
      return {
        title: t('notificationCategory', { notificationCategory }),
        description: temperature
          ? t('stepDescriptionWithTemp', { notificationCategory, temperature })
          : t('notificationCategoryDescription', { notificationCategory }),
        time,
      };
    };
    const statuses = getStepStatuses({ cookingStateNotifications, stateNotificationId, isStart, isFinished });
    // With two alert steps, this list and the statuses both have four entries. The fallback to
    // future only applies if a status is missing.
    return [
      { title: t('placeFood'), description: t('placeFoodDescription') },
      ...getAlertSteps(cookingStateNotifications).map(describe),
      { title: t('cookComplete'), description: t('cookingCompleteDescription') },
    ].map((step, index) => ({ ...step, status: statuses[index] ?? StepStatus.Future }));
  }, [t, tempUnit, cookingStateNotifications, stateNotificationId, isStart, isFinished]);
  return { steps };
}
