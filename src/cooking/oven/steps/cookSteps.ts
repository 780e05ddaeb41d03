/*
 * Turns a cook position into display texts: a list of steps typed as past, current or future, and
 * the short texts for the oven page. Both functions work from the result of readCookPosition and
 * keep no state. The caller supplies what the position lacks: the age of the report for the list,
 * and the alert categories for the texts.
 */
import { cookingFunctions, PREHEAT_COOKING_METHODS } from '@/base/catalogue/cookingFunctions';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { VALID_COOK_TIME_LIMIT_SEC } from '@/base/catalogue/probeDisplay';
import type { TempUnit } from '@/base/temperatureUnit';
import { formatCavityTemp } from '@/cooking/oven/settings/displayValues';
import { formatTemperature } from '@/i18n/formatTemperature';
import type { Translate } from '@/i18n/i18n';
import type { NotificationCategoryRecord } from '@/state/device/types';
import type { CookPosition } from './cookPosition';

/** One step of an oven's cook in the list of steps. */
export interface CookStep {
  title: string;
  description: string;
  type: 'past' | 'current' | 'future';
  time?: string;
}

interface TextOptions {
  t: Translate<'components', 'cookSteps'>;
  tempUnit: TempUnit | undefined;
}

interface StepsParams extends TextOptions {
  cook: CookPosition;
  /** Seconds since the last report. */
  ageSec: number;
}

const { PREHEAT, PREHEAT_DONE, DONE } = ApplianceSessionState;

/** Returns all steps of a cook, from preheating to the finished food. */
export function getCookSteps({ cook, ageSec, t, tempUnit }: StepsParams): CookStep[] {
  const { state, methods, hasTwo, isAhead, isBeforeFood, isFirstOfTwo, isSecond } = cook;
  const [first, second] = methods;
  // Takes the report's age off the reported time, so 660 seconds reported 60 seconds ago count as
  // 600. A result of zero or less, or one at the limit or above, gives no time.
  const formatTime = (reportedSec: number) => {
    const time = reportedSec - ageSec;
    return time > 0 && time < VALID_COOK_TIME_LIMIT_SEC ? t('time', { time }) : undefined;
  };

  const steps: CookStep[] = [];
  // Needs a first method that preheats and has a cavity temperature. Otherwise neither the
  // preheating step nor the insertion step is added.
  if (PREHEAT_COOKING_METHODS.includes(first?.cooking_method) && first?.target_cavity_temp) {
    const temperature = formatCavityTemp(first, tempUnit);
    // `past` is the fallback for all other states, so it is right only once heating has begun.
    // Hence isAhead is checked first below.
    const heating = state === PREHEAT ? 'current' : 'past';
    const insertion = state === PREHEAT_DONE ? 'current' : 'past';
    steps.push(
      {
        title: t('preheatTitle'),
        description: t('preheatDescription', { temperature }),
        type: isAhead ? 'future' : heating,
      },
      {
        title: t('insertFoodTitle'),
        description: t('insertFoodDescription', { temperature, time: first.cooking_time }),
        type: isAhead || state === PREHEAT ? 'future' : insertion,
      },
    );
  }
  // Also true for a single method before the food is in, which makes the completion step `future`.
  const isSecondAhead = isBeforeFood || isFirstOfTwo;
  const cookingMethod = String(second?.cooking_method);
  // A second method set by level, such as a broil without a cavity temperature, gets no step here.
  if (hasTwo && second?.target_cavity_temp && Object.hasOwn(cookingFunctions, cookingMethod)) {
    const temperature = formatCavityTemp(second, tempUnit);
    // While the first method runs, the oven's state ends when the second one starts, so
    // stateLeftSec counts down to this step. Before the food is in, it would count down to
    // something else, so no time is given.
    steps.push({
      title: t('secondCookTitle'),
      description: t('secondCookDescription', { cookingMethod, temperature, time: second.cooking_time }),
      type: isSecondAhead ? 'future' : isSecond ? 'current' : 'past',
      time: isFirstOfTwo && !isBeforeFood ? formatTime(cook.stateLeftSec) : undefined,
    });
  }
  const ending = state === DONE ? 'past' : 'current';
  steps.push({
    title: t('cookCompleteTitle'),
    description: t('cookCompleteDescription'),
    type: isSecondAhead ? 'future' : ending,
    // If the second method hasn't begun, use the cook's remaining time. The oven's own remaining time would end with
    // preheating or with the first method.
    time: formatTime((isSecondAhead && cook.cookLeftSec) || cook.stateLeftSec),
  });
  return steps;
}

interface TextsParams extends TextOptions {
  cook: CookPosition;
  /** Categories of the cook's last and next alert. */
  lastCategory: NotificationCategoryRecord | undefined;
  nextCategory: NotificationCategoryRecord | undefined;
}

/** Returns the oven page's texts for the current step and the next one. */
export function getCookStepTexts({ cook, lastCategory, nextCategory, t, tempUnit }: TextsParams) {
  const { methods, restTime, isAlertAhead, isFirstOfTwo, isLast } = cook;
  // The message is chosen by the category's number: in the tests, 22 gives "Flip Your Food".
  const nameCategory = (category: NotificationCategoryRecord | undefined) =>
    category && t('notificationCategory', { notificationCategory: category.notification_category });
  const notificationTitle = nameCategory(lastCategory);
  const upcomingTitle = nameCategory(nextCategory);
  const nameSecond = () => t('secondCook', { cookingMethod: methods[1]?.cooking_method });

  // A second method that waits for its start takes precedence over the last alert.
  function getActiveStep() {
    const [, second] = methods;
    if (cook.isSecondAwaited && second) {
      const { cooking_method: cookingMethod, cooking_time: time, temp_level } = second;
      // Stands in for the temperature if the method has no cavity temperature: level 1 reads
      // "High" in the tests.
      const level = temp_level === undefined ? '' : t(`common:tempLevel.${temp_level as 0 | 1}`);
      const temperature = formatCavityTemp(second, tempUnit) ?? level;
      const targetTemperature = cook.targetTemp && formatTemperature({ temp: cook.targetTemp, tempUnit });
      return {
        activeStepTitle: nameSecond(),
        activeStepDescription: targetTemperature
          ? t('activeStepSubTitleTempBased', { cookingMethod, targetTemperature, temperature })
          : t('activeStepSubTitle', { cookingMethod, time, temperature }),
      };
    }
    const description =
      lastCategory && t('notificationDescription', { description: lastCategory.description });
    return { activeStepTitle: notificationTitle, activeStepDescription: description };
  }

  // The order matters: an alert comes before the second method, and the second method before the
  // end. Only a cook with a rest time ends with removing the food, and once the food rests nothing
  // follows.
  function getUpNext() {
    if (cook.state === PREHEAT) return t('insertFoodTitle');
    if (upcomingTitle && isAlertAhead) return upcomingTitle;
    if (isFirstOfTwo) return nameSecond();
    if (!restTime) return t('cookCompleteTitle');
    return isLast && !cook.isResting ? t('removeFood') : undefined;
  }

  /** Returns what follows when the remaining time is over. */
  function getRemainingTo() {
    if (!isAlertAhead) return undefined;
    // Once an alert has been raised, readCookPosition gives no next category, so the last one
    // names the alert.
    const title = upcomingTitle ?? notificationTitle;
    if (title) return title;
    if (cook.hasTwo && (isFirstOfTwo || cook.isStartAwaited)) return nameSecond();
    return (restTime && isLast) || cook.isWaitingForRemoval ? t('removeFood') : undefined;
  }

  // Both the flag and remainingToCopy depend on isAlertAhead, so the text is undefined whenever
  // the flag is false.
  return {
    notificationTitle,
    ...getActiveStep(),
    upNextCopy: getUpNext(),
    remainingToCopy: getRemainingTo(),
    isStateNotificationTimeValid: isAlertAhead,
  };
}
