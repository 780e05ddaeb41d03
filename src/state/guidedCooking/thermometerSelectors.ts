import { thermometerTypes } from '@/base/catalogue/appliances';
import { BatteryStatus } from '@/base/catalogue/statusCodes';
import { createSelector } from '@/state/access/createSelector';
import { fieldsOf, withDefault } from '@/state/access/fieldSelectors';
import { probeDockNumberSelector } from '@/state/device/probeSelectors';
import { deviceBatterySelector, recordedDataSelector } from '@/state/device/selectors';
import type { RecordedDataEntry } from '@/state/device/types';
import { isCalled } from '@/state/process/cookEnd';
import { findEmptyCall, withoutEmptyCalls } from '@/state/process/hubCalls';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { GUIDED_COOKING_THERMOMETER_COMMANDS as COMMANDS, type GuidedStepAction } from './model';
import {
  allPreviousStepActionsInSectionSelector,
  guidedCookingProgressSelector,
  guidedIdSelector,
  isSetCookingStateNotificationStepSelector,
  progressIndexSelector,
  recipeSectionModelNumberSelector,
  recipeSectionStepsSelector,
  recipeStepActionsSelector,
} from './selectors';
import { findAction } from './steps';

interface ForRecipe {
  recipeId?: string;
  guidedId?: string;
}
interface ForStep extends ForRecipe {
  index?: number;
}
/** The cook of a guided recipe goes by the guided id. */
interface ForProcess {
  processId: string;
}

export const hubBatterySelector = deviceBatterySelector;
export const hubBatteryLevelSelector = fieldsOf(hubBatterySelector)('battery_level');
export const hubBatteryStatusSelector = withDefault(
  fieldsOf(hubBatterySelector)('battery_status'),
  BatteryStatus.Discharging,
);

/** The names of the readings that a step keeps. */
export const probeDataSelector = (state: RootState, props: ForStep): string[] | undefined =>
  recipeStepActionsSelector(state, props)?.find(({ properties }) => properties?.probe_data)?.properties
    ?.probe_data;

// The cook

const process = fieldsOf(uniqueProcessSelector);
export const processInSessionSelector = process('inSession');
export const processAmbientTempSelector = process('ambient_temp');
export const processInternalTempSelector = process('internal_temp');
/** The alert that the food is on its way to. */
export function processStateNotificationSelector(state: RootState, props: ForProcess) {
  const cook = uniqueProcessSelector(state, props);
  return cook && withoutEmptyCalls(cook).state_notification;
}
export const processStateNotificationIdSelector = withDefault(
  fieldsOf(processStateNotificationSelector)('notification_id'),
  '',
);
export const processStateNotificationRemainingTimeSelector = fieldsOf(processStateNotificationSelector)(
  'remaining_time',
);
/** All alerts of the cook. */
export const processCookingStateNotificationsSelector = process('cooking_state_notifications');

interface ForAlert extends ForProcess {
  notificationId: string;
}
export const processCookingStateNotificationSelector = (state: RootState, props: ForAlert) =>
  processCookingStateNotificationsSelector(state, props)?.find(
    (rule) => rule.notification_id === props.notificationId,
  );
export const processCookingStateNotificationNotificationCategorySelector = withDefault(
  fieldsOf(processCookingStateNotificationSelector)('notification_category'),
  -1,
);

export function isLastCookingNotificationSelector(state: RootState, props: ForProcess): boolean {
  const id = processStateNotificationIdSelector(state, props);
  return !!id && processCookingStateNotificationsSelector(state, props)?.at(-1)?.notification_id === id;
}
export const isLastCookingNotificationFinishedSelector = (state: RootState, props: ForProcess): boolean =>
  isLastCookingNotificationSelector(state, props) &&
  processStateNotificationRemainingTimeSelector(state, props) === 0;

/** Whether the recipe calls people once more after an alert: over Bluetooth the hub gets one after the other. */
export function hasLaterAlertSelector(state: RootState, props: ForAlert): boolean {
  const { step_index: at } = processCookingStateNotificationSelector(state, props) ?? {};
  if (at === undefined) return false;
  const guidedId = props.processId;
  return !!recipeSectionStepsSelector(state, { guidedId, index: at })?.some(
    (index) => index > at && isSetCookingStateNotificationStepSelector(state, { guidedId, index }),
  );
}

/** Whether the hub has called the recipe's food for the last time, and not just hot air: at most it has to rest. */
export function isFoodCalledSelector(state: RootState, props: ForProcess): boolean {
  const cook = uniqueProcessSelector(state, props);
  if (!cook || findEmptyCall(cook)) return false;
  const notificationId = processStateNotificationIdSelector(state, props);
  const isLast = !hasLaterAlertSelector(state, { ...props, notificationId });
  return !!cook.finishedSuccessfully || (isLast && isCalled(cook));
}

/** Whether the step at which the recipe is has an alert of its own. */
export function isNotificationStepSelector(state: RootState, props: ForRecipe & ForProcess): boolean {
  const progressIndex = progressIndexSelector(state, props);
  return !!processCookingStateNotificationsSelector(state, props)?.some(
    ({ step_index }) => step_index === progressIndex,
  );
}

/**
 * The step that the food has reached by its alerts, also when several were missed; -1 while the recipe keeps up with it. What an alert asks
 * for is a step without one of its own, and over with the next alert.
 */
export function reachedStepSelector(state: RootState, props: ForRecipe & ForAlert): number {
  const rules = processCookingStateNotificationsSelector(state, props) ?? [];
  const current = rules.findIndex((rule) => rule.notification_id === props.notificationId);
  if (current === -1 || processStateNotificationRemainingTimeSelector(state, props) === undefined) return -1;
  const steps = rules.map(({ step_index = -1 }) => step_index);
  const done = (guidedCookingProgressSelector(state, props)?.lastIndexOf(true) ?? -1) + 1;
  // A hub may lack the first ones, as it gets those from the step on at which its cook is sent, and none that come after the removal.
  const first = recipeSectionStepsSelector(state, { ...props, index: done })?.find((index) =>
    isSetCookingStateNotificationStepSelector(state, { ...props, index }),
  );
  // A person who has gone back to before the cook begins it anew, and the alerts are still those of the last one.
  if (done < Math.min(first ?? done + 1, ...steps)) return -1;
  const isOver = isLastCookingNotificationFinishedSelector(state, props);
  const reached = Math.max(-1, ...(isOver ? steps : steps.slice(0, current))) + 1;
  return reached > done ? reached : -1;
}

// What was missed

export const isThermometerSectionSelector = (state: RootState, props: ForStep): boolean =>
  thermometerTypes.includes(recipeSectionModelNumberSelector(state, props) ?? '') &&
  !!recipeSectionStepsSelector(state, props)?.includes(progressIndexSelector(state, props));

function isMissing(
  { command }: GuidedStepAction,
  { inSession, jumpStarted }: CookProcess,
  recorded: RecordedDataEntry | undefined,
): boolean {
  switch (command) {
    case COMMANDS.RECORD_PROBE_DATA:
      // The other temperatures come with the doneness, which a later step may ask for.
      return !!jumpStarted || (recorded?.internal_temp ?? undefined) === undefined;
    case COMMANDS.SET_DONENESS:
      return !!jumpStarted || !recorded?.doneness;
    case COMMANDS.START_SESSION:
    case COMMANDS.SET_SESSION_NOTIFICATION_AMBIENT:
    case COMMANDS.SET_COOKING_STATE_NOTIFICATION:
      return !inSession;
    default:
      return false;
  }
}

/** The section's alerts are all of steps before this one, as when the food only rests: there is nothing left to be called for. */
function isBeyondAlertsSelector(state: RootState, { index = 0, ...recipe }: ForStep): boolean {
  const last = recipeSectionStepsSelector(state, { ...recipe, index })?.findLast((step) =>
    isSetCookingStateNotificationStepSelector(state, { ...recipe, index: step }),
  );
  return last !== undefined && last < index;
}

/** What the section's steps before the current one asked of the probe and still isn't done. */
export const incompletePreviousStepActionsSelector = createSelector(
  [
    allPreviousStepActionsInSectionSelector,
    recordedDataSelector,
    uniqueProcessSelector,
    isBeyondAlertsSelector,
    isFoodCalledSelector,
  ],
  (actions, recorded, cook, isBeyondAlerts, isFoodCalled) =>
    actions?.filter(
      (action) => cook && !isFoodCalled && !isBeyondAlerts && isMissing(action, cook, recorded),
    ),
);

interface ForCook extends ForStep, ForProcess {
  recordedDataId: string;
}
export const shouldExecuteMissingStepActionsSelector = (state: RootState, props: ForCook): boolean =>
  isThermometerSectionSelector(state, props) && !!incompletePreviousStepActionsSelector(state, props)?.length;

/**
 * Whether an alert of the hub moves the recipe on from a step. Where that has called for something else than the food, as for what was done before
 * the cook began, only people know.
 */
export function isCallAwaitedSelector(state: RootState, props: ForCook): boolean {
  const cook = uniqueProcessSelector(state, props);
  return (
    isSetCookingStateNotificationStepSelector(state, props) &&
    !shouldExecuteMissingStepActionsSelector(state, props) &&
    !(cook && findEmptyCall(cook))
  );
}

/** Whether an earlier step has asked for the probe's cook, which there isn't. */
export function isProbeStartMissedSelector(state: RootState, step: ForStep): boolean {
  const guidedId = guidedIdSelector(state, step);
  const cook = { ...step, processId: guidedId, recordedDataId: guidedId };
  const missed = incompletePreviousStepActionsSelector(state, cook);
  return isThermometerSectionSelector(state, step) && !!findAction(missed, COMMANDS.START_SESSION);
}

/** Whether the probe sits in the hub while it should be in the food. */
export const shouldShowProbeIsDockedWarningMessageSelector = (
  state: RootState,
  props: ForRecipe & ForProcess & { probeAddress: string },
): boolean =>
  !!probeDockNumberSelector(state, props) &&
  !!processInSessionSelector(state, props) &&
  !isNotificationStepSelector(state, props);
