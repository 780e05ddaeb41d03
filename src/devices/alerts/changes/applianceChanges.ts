import { call, delay, fork, put, race, select, take } from 'typed-redux-saga';
import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { getCookerWarning } from '@/base/catalogue/cookerStatus';
import { isDeepEqual } from '@/base/isDeepEqual';
import { DAY_MS } from '@/base/time/days';
import { DISCONNECTION_GRACE_MS } from '@/devices/alerts/cookErrors/cookError';
import {
  type DeviceChange,
  endStoppedRecipe,
  getCookerStateForRecipe,
  getLinkedRecipe,
  handleRecipeCookInterruption,
  resolveRecipeCookEnd,
  showApplianceAlert,
} from '@/devices/cooks/tracking/recipeCook';
import {
  type CookerStateChange,
  findCookerTimer,
  hasPressureLeft,
  syncTimerWithFinishTime,
  syncTimerWithPause,
  syncTimerWithStage,
} from '@/devices/cooks/tracking/stepTimers';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { signedOutActions } from '@/state/auth/signedOutActions';
import { deviceActionCreators } from '@/state/device/actions';
import { deviceSelector } from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { globalTimerActions } from '@/state/globalTimer/actions';
import { timersForAllStepsSelector } from '@/state/globalTimer/selectors';
import type { GuidedTimer } from '@/state/globalTimer/types';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { GUIDED_COOKING_COMMANDS, MAGIC_STACK_COOKING_COMMANDS } from '@/state/guidedCooking/model';
import { progressIndexSelector, recipeStepsSelector } from '@/state/guidedCooking/selectors';
import { hasLastFoodAlertFiredSelector } from '@/state/guidedCooking/thermometerSelectors';
import { networkActionCreators } from '@/state/network/actions';
import { CookConnection, cookConnectionSelector } from '@/state/process/cookConnection';
import type { RootState } from '@/state/slices';
import type { smartDeviceActionCreators } from '@/state/smartDevice/actions';
import { getStatusAlerts } from './statusAlerts';

const { COOKING, RELEASE_PRESSURE, KEEP_WARM, DONE, STANDBY, STOP } = OPERATING_STATE;
const idleStates: readonly (number | undefined)[] = [STANDBY, DONE];
/** States in which the food is done or nothing is cooking. */
const finalStates: readonly (number | undefined)[] = [...idleStates, KEEP_WARM];

const readStatus = (device: DeviceRecord) => ({
  ...device.status,
  operating_warning: getCookerWarning(device),
});

/**
 * Returns the status with which the new one is compared. If the cooker has stopped, this is the status as the cooker
 * reported it, without the lid warning that the app adds during a delayed start. A lid warning then counts as new and
 * is shown again, even if the user has dismissed the earlier one.
 */
const readLastStatus = ({ device, previous }: DeviceChange) =>
  device.state?.operating_state === STOP ? (previous.status ?? {}) : readStatus(previous);

const processStatusChanges = withErrorLogging(
  'error processing status changes: ',
  function* (change: DeviceChange) {
    const { device } = change;
    for (const alert of getStatusAlerts(readStatus(device), readLastStatus(change))) {
      // Codes that start with `oe_` are errors, which end the cook. Their alerts are shown again at each start of the
      // app for a day, until the user has read them. Alerts about warnings are shown only once.
      const newsUntil = alert.code.startsWith('oe_') ? Date.now() + DAY_MS : undefined;
      yield* showApplianceAlert(device, { ...alert, newsUntil });
    }
  },
);

function* update(guidedId: string, { timerId }: GuidedTimer, changes: Partial<GuidedTimer> | undefined) {
  if (changes) yield* put(globalTimerActions.updateTimer({ ...changes, guidedId, timerId }));
}

const needed = [
  'state_remaining_time',
  'cooking_method',
  'time_stamp',
  'state_elapsed_time',
  'state_progress_percent',
] as const;

/** Whether a report has all values that the timers need. A report may contain only a part of the state. */
const isComplete = ({ next, previous }: CookerStateChange): boolean =>
  needed.every((name) => next[name] !== undefined) && previous.cooking_method !== undefined;

const hasFinishTimes = ({ next, previous }: CookerStateChange): boolean =>
  ![next, previous].some(
    ({ time_stamp, state_remaining_time }) => time_stamp === undefined || state_remaining_time === undefined,
  );

const processDifferingOperatingState = withErrorLogging(
  'error processing differing operating states: ',
  function* (device: DeviceRecord, transition: CookerStateChange) {
    const target = getLinkedRecipe(device);
    const { guidedId = '' } = target;
    const timers = yield* select(timersForAllStepsSelector, target);
    if (!timers) return;
    const timer = findCookerTimer(timers);
    const now = Date.now();
    const next = getCookerStateForRecipe(device, transition.next);
    const seen = { next, previous: getCookerStateForRecipe(device, transition.previous) };
    if (timer?.multiStep !== undefined && transition.next.gc_link) {
      yield* update(guidedId, timer, syncTimerWithStage(timer, seen, now));
    }
    const { operating_state: state } = transition.next;
    const isOver = state !== transition.previous.operating_state && finalStates.includes(state);
    const shownId = yield* select(({ GuidedCooking }) => GuidedCooking.magicStackGuidedId);
    if (isOver && guidedId && shownId === guidedId) {
      const key = 'magicStackGuidedId';
      yield* put(guidedCookingActions.updateTopLevelValueByKey({ key, value: '' }));
    }
    const lidStatus = Number(device.status?.lid_status ?? Number.NaN);
    if (hasPressureLeft(transition, lidStatus))
      yield* showApplianceAlert(device, { code: 'mc_release_pressure' });
    const latestTimer = findCookerTimer(yield* select(timersForAllStepsSelector, target));
    if (latestTimer && !latestTimer.timerFinished)
      yield* update(guidedId, latestTimer, syncTimerWithPause(latestTimer, seen, now));
  },
);

/**
 * Handles a cooker's first report after a disconnection. Corrects the timer of the cooker's recipe, because it has
 * continued without reports. If the cooker has stopped too early, informs the user.
 */
const catchUpTimer = withErrorLogging('error catching up with a cooker: ', function* (device: DeviceRecord) {
  const target = getLinkedRecipe(device);
  const timer = findCookerTimer(yield* select(timersForAllStepsSelector, target));
  if (!target.guidedId || !timer || timer.initial || timer.timerFinished) return;
  const next = getCookerStateForRecipe(device, device.state);
  const previous = { ...next, operating_state: timer.multiStep ?? (timer.pause ? STOP : COOKING) };
  const transition = { next, previous };
  // Wait for a complete report if the cooker is cooking. An idle cooker never reports all values.
  if (next.operating_state === COOKING && !isComplete(transition)) return;
  const now = Date.now();
  const changes = syncTimerWithStage(timer, transition, now) ?? syncTimerWithPause(timer, transition, now);
  const isUnfinished = timer.multiStep !== RELEASE_PRESSURE && now < (timer.endTimestamp ?? 0);
  const isStopped = next.operating_state === STANDBY && isUnfinished;
  const isIdle = device.state?.operating_state === STANDBY;
  const lastState = { operatingState: previous.operating_state, until: timer.endTimestamp ?? now };
  const end = yield* resolveRecipeCookEnd(device, lastState);
  // If the cooker now has someone else's cook, end the recipe and alert the user. Update the timer only after that: if
  // the app is closed in between, its next start then alerts the user again.
  if (isStopped && !isIdle) yield* endStoppedRecipe(device, end.newsUntil);
  yield* update(target.guidedId, timer, changes);
  if (isStopped && isIdle) yield* put(guidedCookingActions.reportLostCook({ ...target, ...end }));
});

/**
 * Whether the cooker had already stopped cooking for its recipe before the app was opened, according to the stored
 * state. The app may have been closed before it could end the recipe.
 */
const wasUnlinkedBeforeStart = ({ device, previous }: DeviceChange): boolean =>
  [device, previous].every(({ state }) => getCookerStateForRecipe(device, state).operating_state === STANDBY);

function* processDeviceStateChanges(change: DeviceChange, isFirst: boolean) {
  const { state: next = {} } = change.device;
  const { state: previous = {} } = change.previous;
  if (next.operating_state === undefined) return;
  if (previous.operating_state === undefined) return yield* catchUpTimer(change.device);
  yield* handleRecipeCookInterruption(change);
  const transition = { next, previous };
  if (isComplete(transition)) yield* processDifferingOperatingState(change.device, transition);
  if (isFirst && wasUnlinkedBeforeStart(change)) yield* catchUpTimer(change.device);
}

type Links = Pick<DeviceRecord, 'is_wifi_connected' | 'is_bt_connected'>;

/** Whether an appliance has lost a connection that a guided recipe may need. */
export function shouldRunBtAndWifiConnectedLogic(next: Links, previous: Links, modelNumber: string): boolean {
  const hasLostWifi = !!previous.is_wifi_connected && !next.is_wifi_connected;
  const hasLostBluetooth = !!previous.is_bt_connected && !next.is_bt_connected;
  if (smartCookerTypes.includes(modelNumber)) return hasLostWifi;
  return thermometerTypes.includes(modelNumber) && (hasLostWifi || hasLostBluetooth);
}

const cookerCommands: readonly string[] = [
  ...MAGIC_STACK_COOKING_COMMANDS,
  GUIDED_COOKING_COMMANDS.SEAR_SAUTE,
];

/**
 * Whether a recipe's cooker is idle and no remaining step needs it. The user may then have unplugged it, so no alert is
 * needed.
 */
function isNoLongerNeeded(state: RootState, { state: cook, guidedId }: DeviceRecord): boolean {
  const steps = recipeStepsSelector(state, { guidedId });
  if (!steps || !idleStates.includes(cook?.operating_state)) return false;
  const left = steps.slice(progressIndexSelector(state, { guidedId }));
  return !left.some(({ actions }) => actions?.some(({ command }) => cookerCommands.includes(command)));
}

/** Returns the code of the alert for a lost connection. Undefined if there is nothing to report. */
function getConnectionAlertCode(
  state: RootState,
  { deviceId, isCooker }: { deviceId: string; isCooker: boolean },
) {
  const device = deviceSelector(state, { deviceId }) ?? {};
  const { is_wifi_connected, is_bt_connected, guidedId = '' } = device;
  if (
    isCooker ? isNoLongerNeeded(state, device) : hasLastFoodAlertFiredSelector(state, { processId: guidedId })
  )
    return undefined;
  if (is_wifi_connected || (!isCooker && is_bt_connected)) return undefined;
  // If the phone is offline, report that instead. The appliance itself may still be connected.
  if (cookConnectionSelector(state, { deviceId }) === CookConnection.PhoneOffline) return 'phone_offline';
  return isCooker ? 'device_not_available_smart_cooker' : 'device_not_available_thermometer';
}

/**
 * If an appliance loses its connection and doesn't reconnect within a short time, shows an alert. Removes the alert
 * once the appliance is connected again.
 */
const processBtAndWifiConnection = withErrorLogging(
  'error processing wifi connection: ',
  function* ({ device, previous }: DeviceChange) {
    const { device_id: deviceId = '', device: { model_number = '' } = {} } = device;
    if (!shouldRunBtAndWifiConnectedLogic(device, previous, model_number)) return;
    const lostAppliance = { deviceId, isCooker: smartCookerTypes.includes(model_number) };
    for (;;) {
      yield* delay(DISCONNECTION_GRACE_MS);
      const code = yield* select(getConnectionAlertCode, lostAppliance);
      if (!code) return;
      yield* showApplianceAlert(device, { code });
      let alertCode: string | undefined;
      // Wait until the connection is back. If the phone was offline and is online again, stop waiting too: the
      // appliance may be offline as well, which needs another alert.
      do {
        yield* take([deviceActionCreators.updateDevice, networkActionCreators.setNetInfo]);
        alertCode = yield* select(getConnectionAlertCode, lostAppliance);
      } while (alertCode && (alertCode === code || code !== 'phone_offline'));
      yield* put(globalErrorActionCreators.processErrorMessage({ code, deviceId, removeFlag: true }));
      if (!alertCode) return;
    }
  },
);

const processGuidedCooking = withErrorLogging(
  'error processing guided cooking: ',
  function* (change: DeviceChange) {
    const { device, previous } = change;
    const { guidedId, recipeId } = device;
    const sessions = yield* select(({ GuidedCooking }) => GuidedCooking.guidedSessions);
    if (!guidedId || !recipeId || !sessions[guidedId]) return;
    const transition = {
      next: getCookerStateForRecipe(device, device.state),
      previous: getCookerStateForRecipe(device, previous.state),
    };
    const timer = findCookerTimer(yield* select(timersForAllStepsSelector, { guidedId }));
    if (timer && !timer.timerFinished && hasFinishTimes(transition)) {
      yield* update(guidedId, timer, syncTimerWithFinishTime(timer, transition, Date.now()));
    }
    // Runs in the background, so that alerts of other appliances don't wait for it. Stops when the user signs out.
    yield* fork(function* () {
      yield* race({ handled: call(processBtAndWifiConnection, change), signedOut: take(signedOutActions) });
    });
  },
);

/** Returns a worker that turns changes of appliances into alerts and updates the timers of guided recipes. */
export function createApplianceChangeHandler() {
  /** Appliances that have reported their state since the app was started. */
  const reportedIds = new Set<string | undefined>();
  return withErrorLogging(
    'error message: ',
    function* ({ payload }: ReturnType<typeof smartDeviceActionCreators.handleNewDevicesData>) {
      const { devices, prevDevices } = payload;
      if (devices.length !== prevDevices.length) return;
      for (const [index, device] of devices.entries()) {
        const previous = prevDevices[index];
        if (!previous || isDeepEqual(device, previous)) continue;
        const change = { device, previous };
        const isFirst = device.state !== previous.state && !reportedIds.has(device.device_id);
        if (isFirst) reportedIds.add(device.device_id);
        yield* processStatusChanges(change);
        yield* processDeviceStateChanges(change, isFirst);
        yield* processGuidedCooking(change);
      }
    },
  );
}
