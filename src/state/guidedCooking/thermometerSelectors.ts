import { thermometerTypes } from '@/base/catalogue/appliances';
import { BatteryStatus } from '@/base/catalogue/statusCodes';
import { createSelector } from '@/state/access/createSelector';
import { fieldSelectorsOf, withDefault } from '@/state/access/fieldSelectors';
import { probeDockNumberSelector } from '@/state/device/probeSelectors';
import { deviceBatterySelector, recordedDataSelector } from '@/state/device/selectors';
import type { RecordedDataEntry } from '@/state/device/types';
import { hasRemovalAlertFired } from '@/state/process/cookEnd';
import { findFalseAlert, withoutFalseAlerts } from '@/state/process/hubAlerts';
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
import { findStepAction } from './steps';

interface ForRecipe {
  recipeId?: string;
  guidedId?: string;
}
interface ForStep extends ForRecipe {
  index?: number;
}
/** `processId` is the id of the cook. For a guided recipe, it is the `guidedId`. */
interface ForProcess {
  processId: string;
}

export const hubBatterySelector = deviceBatterySelector;
export const hubBatteryLevelSelector = fieldSelectorsOf(hubBatterySelector)('battery_level');
export const hubBatteryStatusSelector = withDefault(
  fieldSelectorsOf(hubBatterySelector)('battery_status'),
  BatteryStatus.Discharging,
);

/** Names of the readings that a step records. */
export const probeDataSelector = (state: RootState, props: ForStep): string[] | undefined =>
  recipeStepActionsSelector(state, props)?.find(({ properties }) => properties?.probe_data)?.properties
    ?.probe_data;

const process = fieldSelectorsOf(uniqueProcessSelector);
export const processInSessionSelector = process('inSession');
export const processAmbientTempSelector = process('ambient_temp');
export const processInternalTempSelector = process('internal_temp');
/** The alert rule that the hub's cook has reached. A rule whose alert was false counts as not fired yet. */
export function processStateNotificationSelector(state: RootState, props: ForProcess) {
  const cook = uniqueProcessSelector(state, props);
  return cook && withoutFalseAlerts(cook).state_notification;
}
export const processStateNotificationIdSelector = withDefault(
  fieldSelectorsOf(processStateNotificationSelector)('notification_id'),
  '',
);
export const processStateNotificationRemainingTimeSelector = fieldSelectorsOf(
  processStateNotificationSelector,
)('remaining_time');
export const processCookingStateNotificationsSelector = process('cooking_state_notifications');

interface ForAlert extends ForProcess {
  notificationId: string;
}
export const processCookingStateNotificationSelector = (state: RootState, props: ForAlert) =>
  processCookingStateNotificationsSelector(state, props)?.find(
    (rule) => rule.notification_id === props.notificationId,
  );
export const processCookingStateNotificationNotificationCategorySelector = withDefault(
  fieldSelectorsOf(processCookingStateNotificationSelector)('notification_category'),
  -1,
);

export function isLastCookingNotificationSelector(state: RootState, props: ForProcess): boolean {
  const id = processStateNotificationIdSelector(state, props);
  return !!id && processCookingStateNotificationsSelector(state, props)?.at(-1)?.notification_id === id;
}
export const isLastCookingNotificationFinishedSelector = (state: RootState, props: ForProcess): boolean =>
  isLastCookingNotificationSelector(state, props) &&
  processStateNotificationRemainingTimeSelector(state, props) === 0;

/**
 * Whether the recipe has another alert after this one. This is read from the recipe, because the cook's own list may be
 * incomplete: over Bluetooth the hub receives the alerts one by one.
 */
export function hasLaterAlertSelector(state: RootState, props: ForAlert): boolean {
  const { step_index: at } = processCookingStateNotificationSelector(state, props) ?? {};
  if (at === undefined) return false;
  const guidedId = props.processId;
  return !!recipeSectionStepsSelector(state, { guidedId, index: at })?.some(
    (index) => index > at && isSetCookingStateNotificationStepSelector(state, { guidedId, index }),
  );
}

/**
 * Whether the hub's last alert for the food has fired, and wasn't a false alert caused by hot air. After that, the food
 * may still have to rest.
 */
export function hasLastFoodAlertFiredSelector(state: RootState, props: ForProcess): boolean {
  const cook = uniqueProcessSelector(state, props);
  if (!cook || findFalseAlert(cook)) return false;
  const notificationId = processStateNotificationIdSelector(state, props);
  const isLast = !hasLaterAlertSelector(state, { ...props, notificationId });
  return !!cook.finishedSuccessfully || (isLast && hasRemovalAlertFired(cook));
}

/** Whether the recipe's current step has its own alert. */
export function isNotificationStepSelector(state: RootState, props: ForRecipe & ForProcess): boolean {
  const progressIndex = progressIndexSelector(state, props);
  return !!processCookingStateNotificationsSelector(state, props)?.some(
    ({ step_index }) => step_index === progressIndex,
  );
}

/**
 * Index of the step that the food has reached according to the hub's alerts, even if the recipe is several alerts
 * behind. -1 if the recipe is up to date. In a step without its own alert, the user does what the previous alert asked
 * for. That step ends with the next alert.
 */
export function reachedStepSelector(state: RootState, props: ForRecipe & ForAlert): number {
  const rules = processCookingStateNotificationsSelector(state, props) ?? [];
  const current = rules.findIndex((rule) => rule.notification_id === props.notificationId);
  if (current === -1 || processStateNotificationRemainingTimeSelector(state, props) === undefined) return -1;
  const steps = rules.map(({ step_index = -1 }) => step_index);
  const done = (guidedCookingProgressSelector(state, props)?.lastIndexOf(true) ?? -1) + 1;
  // Find the next alert in the recipe, because the hub's list may be incomplete. The list starts at the step at which
  // the cook was sent, and ends with the alert to take the food off the heat.
  const first = recipeSectionStepsSelector(state, { ...props, index: done })?.find((index) =>
    isSetCookingStateNotificationStepSelector(state, { ...props, index }),
  );
  // Return -1 if the user has gone back to a step before the cook. The cook will start again, and the alerts are still
  // those of the previous cook.
  if (done < Math.min(first ?? done + 1, ...steps)) return -1;
  const isOver = isLastCookingNotificationFinishedSelector(state, props);
  const reached = Math.max(-1, ...(isOver ? steps : steps.slice(0, current))) + 1;
  return reached > done ? reached : -1;
}

// Selectors for actions that the probe has missed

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
      // Check only the food's temperature. The other readings are recorded together with the doneness, which a later
      // step may ask for.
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

/** Whether all of the section's alerts belong to earlier steps, for example while the food only rests. */
function isBeyondAlertsSelector(state: RootState, { index = 0, ...recipe }: ForStep): boolean {
  const last = recipeSectionStepsSelector(state, { ...recipe, index })?.findLast((step) =>
    isSetCookingStateNotificationStepSelector(state, { ...recipe, index: step }),
  );
  return last !== undefined && last < index;
}

/** Actions of the section's earlier steps that the probe still hasn't done. */
export const incompletePreviousStepActionsSelector = createSelector(
  [
    allPreviousStepActionsInSectionSelector,
    recordedDataSelector,
    uniqueProcessSelector,
    isBeyondAlertsSelector,
    hasLastFoodAlertFiredSelector,
  ],
  (actions, recorded, cook, isBeyondAlerts, isFoodAlerted) =>
    actions?.filter(
      (action) => cook && !isFoodAlerted && !isBeyondAlerts && isMissing(action, cook, recorded),
    ),
);

interface ForCook extends ForStep, ForProcess {
  recordedDataId: string;
}
export const shouldExecuteMissingStepActionsSelector = (state: RootState, props: ForCook): boolean =>
  isThermometerSectionSelector(state, props) && !!incompletePreviousStepActionsSelector(state, props)?.length;

/**
 * Whether the recipe leaves this step when the hub's alert fires. After a false alert it doesn't, because only the user
 * can tell how far the food is.
 */
export function isAlertAwaitedSelector(state: RootState, props: ForCook): boolean {
  const cook = uniqueProcessSelector(state, props);
  return (
    isSetCookingStateNotificationStepSelector(state, props) &&
    !shouldExecuteMissingStepActionsSelector(state, props) &&
    !(cook && findFalseAlert(cook))
  );
}

/** Whether an earlier step should have started the probe's cook, but there is none. */
export function isProbeStartMissedSelector(state: RootState, step: ForStep): boolean {
  const guidedId = guidedIdSelector(state, step);
  const cook = { ...step, processId: guidedId, recordedDataId: guidedId };
  const missed = incompletePreviousStepActionsSelector(state, cook);
  return isThermometerSectionSelector(state, step) && !!findStepAction(missed, COMMANDS.START_SESSION);
}

/** Whether the probe is docked in the hub although it should be in the food. */
export const shouldShowProbeIsDockedWarningMessageSelector = (
  state: RootState,
  props: ForRecipe & ForProcess & { probeAddress: string },
): boolean =>
  !!probeDockNumberSelector(state, props) &&
  !!processInSessionSelector(state, props) &&
  !isNotificationStepSelector(state, props);
