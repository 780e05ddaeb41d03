import { race, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { HUB_REPORT_INTERVAL_MS } from '@/base/catalogue/reportIntervals';
import { CookControlEnum, canWrite } from '@/devices/sharing/permissions';
import { backgroundDelay } from '@/state/access/backgroundDelay';
import { matchReports } from '@/state/access/matchReports';
import { takePayload } from '@/state/access/outcome';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { deviceRoleSelector, recordedDataSelector } from '@/state/device/selectors';
import { processActionCreators } from '@/state/process/actions';
import { getCookOwner } from '@/state/process/cookOwner';
import { isProbeInPreviousFood, isProbeOutsideFood } from '@/state/process/foodPeak';
import { findFalseAlert } from '@/state/process/hubAlerts';
import { getAlertTemperature, hasPassedAlert } from '@/state/process/readAlertRules';
import { pendingCookChangeSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { wasMissedAlertCorrect } from '../../tracking/foodMeasurements';
import type { CommandOutcome } from '../awaitCommandOutcome';
import type { HubCook } from './hubQueries';
import {
  changeRemovalAlert,
  findObsoleteAlertRules,
  findRemovalAlert,
  isAwaitingNextFood,
  refreshRules,
  repeatFalseAlerts,
  sendPendingRemovalTemp,
} from './removalAlert';
import { awaitCurrentRule, isNearlyEqual } from './rules';
import { runAlertRepair } from './runAlertRepair';

/**
 * How long to wait before a correction, in ms. Another phone may be changing the cook, and the hub reports the parts of
 * a change one by one.
 */
const PAUSE_MS = 5000;
/**
 * How long to wait if another phone has started the cook, in ms. That phone corrects the alerts first: if two phones
 * sent the same ones, the hub would alert twice.
 */
const OTHERS_PAUSE_MS = 60_000;
/** How long to wait after a failed correction, in ms. Otherwise every report of the hub would cause another attempt. */
const RETRY_MS = 60_000;

/**
 * Returns the hub and target of a cook whose hub has the new target, but not yet the removal temperature that belongs
 * to it.
 */
function findPendingRemoval(state: RootState, sessionId: string) {
  const { deviceId, target_temp: target } = uniqueProcessSelector(state, { processId: sessionId }) ?? {};
  const { owedRemoval } = recordedDataSelector(state, { recordedDataId: sessionId }) ?? {};
  const isPending = owedRemoval && !!target && isNearlyEqual(owedRemoval.targetTemp, target);
  return isPending && deviceId ? { deviceId, target } : undefined;
}

/**
 * Returns the hub of a cook whose alert is wrong, and the right temperature for it. There are two cases:
 * - The food would come off the heat only above its target.
 * - The hub would let the food rest first, although it is back on the heat.
 */
function findWrongRemovalAlert(state: RootState, sessionId: string) {
  const process = uniqueProcessSelector(state, { processId: sessionId });
  const { deviceId, target_temp: target, model_number = '', type } = process ?? {};
  const rule = process && findRemovalAlert(process);
  const removal = getAlertTemperature(rule);
  const canBeChecked =
    rule &&
    target &&
    removal &&
    !hasPassedAlert(process, rule) &&
    // Ignore cooks of recipes, which may have an alert above the target on purpose.
    type !== COOKING_CATEGORY.GUIDED_COOKING &&
    thermometerTypes.includes(model_number) &&
    canWrite(CookControlEnum.EndCook, deviceRoleSelector(state, { deviceId }));
  const isMistake = canBeChecked && (removal > target || findObsoleteAlertRules(process).length > 0);
  return isMistake && deviceId ? { deviceId, temperature: Math.min(removal, target) } : undefined;
}

/**
 * Returns the hub of a cook if it has to repeat a false alert, which fired while the probe wasn't in the food. `isHot`
 * means that the probe has to cool down first. While the probe is still in the previous food, returns undefined, so
 * that the correction waits. There is one exception: a hub that is about to close the cook must know at once that the
 * next food is still to come.
 */
function findFalseAlertToRepeat(state: RootState, sessionId: string) {
  const process = uniqueProcessSelector(state, { processId: sessionId });
  const { deviceId, internal_temp: reading = 0 } = process ?? {};
  const falseAlert = process && findFalseAlert(process);
  if (!falseAlert || !deviceId || isProbeOutsideFood(process)) return;
  const isNextAwaited = isAwaitingNextFood(process);
  if (isProbeInPreviousFood(process) && !isNextAwaited) return;
  if (!canWrite(CookControlEnum.EndCook, deviceRoleSelector(state, { deviceId }))) return;
  return { deviceId, isHot: !isNextAwaited && reading >= (getAlertTemperature(falseAlert) ?? 0) };
}

const needsRepair = (state: RootState, sessionId: string) =>
  !pendingCookChangeSelector(state, { sessionId }) &&
  !!(
    findPendingRemoval(state, sessionId) ??
    findFalseAlertToRepeat(state, sessionId) ??
    findWrongRemovalAlert(state, sessionId)
  );

function* sendRepair(cook: HubCook): SagaGenerator<CommandOutcome> {
  const { sessionId } = cook;
  const pendingRemoval = yield* select(findPendingRemoval, sessionId);
  if (pendingRemoval) return yield* sendPendingRemovalTemp(cook, pendingRemoval.target);
  if (yield* select(findFalseAlertToRepeat, sessionId)) return yield* repeatFalseAlerts(cook);
  const mistake = yield* select(findWrongRemovalAlert, sessionId);
  return mistake ? yield* changeRemovalAlert(cook, mistake.temperature) : 'done';
}

function* repairAlerts(sessionId: string): SagaGenerator<CommandOutcome> {
  const { deviceId = '' } = (yield* select(uniqueProcessSelector, { processId: sessionId })) ?? {};
  const cook = { deviceId, sessionId };
  // Nothing to correct if the alert was right after all, according to the cloud's measurements. The probe may be in the
  // next food by now.
  if ((yield* select(findFalseAlertToRepeat, sessionId)) && (yield* wasMissedAlertCorrect(sessionId)))
    return 'done';
  // Make sure that the rules on this phone are current. Another phone may have changed or corrected the cook.
  if (!((yield* awaitCurrentRule(cook)) && (yield* refreshRules(cook)))) return 'unknown';
  // Do nothing while the user is changing the cook. If the alert is still wrong after that, the hub's next report shows
  // it.
  if (yield* select(pendingCookChangeSelector, { sessionId })) return 'done';
  return yield* runAlertRepair(cook, () => sendRepair(cook));
}

type UpdatedCook = ReturnType<typeof processActionCreators.updateUniqueProcess>['payload'];

/** Whether an update includes the food's current temperature. */
const hasReading = ({ process }: UpdatedCook): boolean =>
  process.internal_temp !== undefined && process.total_elapsed_time !== undefined;

/** Waits for the next reading: a hub sends its alert before the temperature that caused it. */
const awaitReading = (sessionId: string) =>
  race({
    reading: takePayload(
      processActionCreators.updateUniqueProcess,
      (update) => String(update.sessionId) === sessionId && update.process.internal_temp !== undefined,
    ),
    late: backgroundDelay(HUB_REPORT_INTERVAL_MS),
  });

/**
 * Corrects alerts that would come too early, too late or never. They result from false alerts, from two phones that
 * change a cook at the same time, and from an app that is closed during a change. All phones correct them in the same
 * way.
 */
export function* repairRemovalAlerts() {
  const cooksInRepair = new Set<string>();

  const watch = withErrorLogging(
    'repairRemovalAlerts error:',
    function* (update: UpdatedCook): SagaGenerator<void> {
      const sessionId = String(update.sessionId);
      cooksInRepair.add(sessionId);
      try {
        const { deviceId } = (yield* select(findFalseAlertToRepeat, sessionId)) ?? {};
        const isOthers = deviceId && (yield* select(getCookOwner, { deviceId, sessionId })) === 'others';
        if (deviceId && !isOthers) {
          if (!hasReading(update)) yield* awaitReading(sessionId);
        } else yield* backgroundDelay(isOthers ? OTHERS_PAUSE_MS : PAUSE_MS);
        // Wait until the probe has cooled down. Otherwise the hub would alert again at once.
        while ((yield* select(findFalseAlertToRepeat, sessionId))?.isHot) yield* awaitReading(sessionId);
        if (!(yield* select(needsRepair, sessionId))) return;
        if ((yield* repairAlerts(sessionId)) !== 'done') yield* backgroundDelay(RETRY_MS);
      } finally {
        cooksInRepair.delete(sessionId);
      }
    },
  );

  const isMistaken = matchReports(
    processActionCreators.updateUniqueProcess.match,
    (state, { sessionId }) => !cooksInRepair.has(String(sessionId)) && needsRepair(state, String(sessionId)),
  );
  yield* takeEvery(isMistaken, ({ payload }) => watch(payload));
}
