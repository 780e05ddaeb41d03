import { call, delay, fork, put, race, select, take } from 'typed-redux-saga';
import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { getCookerWarning } from '@/base/catalogue/cookerStatus';
import { isDeepEqual } from '@/base/isDeepEqual';
import { DAY_MS } from '@/base/time/days';
import { LOSS_PATIENCE_MS } from '@/devices/alerts/cookErrors/cookTrouble';
import {
  type Change,
  judgeRecipe,
  processRecipeCook,
  raise,
  seeForRecipe,
  targetOf,
  tellOfStop,
} from '@/devices/cooks/tracking/recipeCook';
import {
  findLedTimer,
  followFinishTime,
  followPause,
  followStage,
  isPressureLeft,
  type Transition,
} from '@/devices/cooks/tracking/stepTimers';
import { guarded } from '@/state/access/guarded';
import { departures } from '@/state/auth/departures';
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
import { isFoodCalledSelector } from '@/state/guidedCooking/thermometerSelectors';
import { networkActionCreators } from '@/state/network/actions';
import { CookLink, cookLinkSelector } from '@/state/process/heard';
import type { RootState } from '@/state/slices';
import type { smartDeviceActionCreators } from '@/state/smartDevice/actions';
import { getStatusAlerts } from './statusAlerts';

const { COOKING, RELEASE_PRESSURE, KEEP_WARM, DONE, STANDBY, STOP } = OPERATING_STATE;
const idleStates: readonly (number | undefined)[] = [STANDBY, DONE];
/** The food is done, or nothing cooks it. */
const finalStates: readonly (number | undefined)[] = [...idleStates, KEEP_WARM];

const readStatus = (device: DeviceRecord) => ({
  ...device.status,
  operating_warning: getCookerWarning(device),
});

/** A cooker that stops for its lid asks for that once more, also where somebody has put it off while the start was delayed. */
const readLastStatus = ({ device, previous }: Change) =>
  device.state?.operating_state === STOP ? (previous.status ?? {}) : readStatus(previous);

const processStatusChanges = guarded('error processing status changes: ', function* (change: Change) {
  const { device } = change;
  for (const alert of getStatusAlerts(readStatus(device), readLastStatus(change))) {
    // An error has ended the cook, and a warning holds only as long as it is repeated.
    const newsUntil = alert.code.startsWith('oe_') ? Date.now() + DAY_MS : undefined;
    yield* raise(device, { ...alert, newsUntil });
  }
});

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

/** A report may hold only a part of the state; the timers need all of it. */
const isComplete = ({ next, previous }: Transition): boolean =>
  needed.every((name) => next[name] !== undefined) && previous.cooking_method !== undefined;

const hasFinishTimes = ({ next, previous }: Transition): boolean =>
  ![next, previous].some(
    ({ time_stamp, state_remaining_time }) => time_stamp === undefined || state_remaining_time === undefined,
  );

const processDifferingOperatingState = guarded(
  'error processing differing operating states: ',
  function* (device: DeviceRecord, transition: Transition) {
    const target = targetOf(device);
    const { guidedId = '' } = target;
    const timers = yield* select(timersForAllStepsSelector, target);
    if (!timers) return;
    const led = findLedTimer(timers);
    const now = Date.now();
    const next = seeForRecipe(device, transition.next);
    const seen = { next, previous: seeForRecipe(device, transition.previous) };
    if (led?.multiStep !== undefined && transition.next.gc_link) {
      yield* update(guidedId, led, followStage(led, seen, now));
    }
    const { operating_state: state } = transition.next;
    const isOver = state !== transition.previous.operating_state && finalStates.includes(state);
    const shownId = yield* select(({ GuidedCooking }) => GuidedCooking.magicStackGuidedId);
    if (isOver && guidedId && shownId === guidedId) {
      const key = 'magicStackGuidedId';
      yield* put(guidedCookingActions.updateTopLevelValueByKey({ key, value: '' }));
    }
    const lidStatus = Number(device.status?.lid_status ?? Number.NaN);
    if (isPressureLeft(transition, lidStatus)) yield* raise(device, { code: 'mc_release_pressure' });
    const left = findLedTimer(yield* select(timersForAllStepsSelector, target));
    if (left && !left.timerFinished) yield* update(guidedId, left, followPause(left, seen, now));
  },
);

/**
 * The first report of a cooker that was away from this phone. Its recipe's timer has counted on alone, and food that can't be done
 * yet must not lie there unnoticed.
 */
const catchUpTimer = guarded('error catching up with a cooker: ', function* (device: DeviceRecord) {
  const target = targetOf(device);
  const led = findLedTimer(yield* select(timersForAllStepsSelector, target));
  if (!target.guidedId || !led || led.initial || led.timerFinished) return;
  const next = seeForRecipe(device, device.state);
  const previous = { ...next, operating_state: led.multiStep ?? (led.pause ? STOP : COOKING) };
  const transition = { next, previous };
  // One that does nothing says little.
  if (next.operating_state === COOKING && !isComplete(transition)) return;
  const now = Date.now();
  const changes = followStage(led, transition, now) ?? followPause(led, transition, now);
  const isHalfDone = led.multiStep !== RELEASE_PRESSURE && now < (led.endTimestamp ?? 0);
  const isStopped = next.operating_state === STANDBY && isHalfDone;
  const isIdle = device.state?.operating_state === STANDBY;
  const lastWord = { operatingState: previous.operating_state, until: led.endTimestamp ?? now };
  const end = yield* judgeRecipe(device, lastWord);
  // It cooks for somebody else by now. As long as the timer counts, the next start knows that nobody was told yet.
  if (isStopped && !isIdle) yield* tellOfStop(device, end.newsUntil);
  yield* update(target.guidedId, led, changes);
  if (isStopped && isIdle) yield* put(guidedCookingActions.loseCook({ ...target, ...end }));
});

/** The phone may have gone out when it had stored that the cooker no longer cooks for the recipe, and not what follows from that. */
const hasLeftUnnoticed = ({ device, previous }: Change): boolean =>
  [device, previous].every(({ state }) => seeForRecipe(device, state).operating_state === STANDBY);

function* processDeviceStateChanges(change: Change, isFirst: boolean) {
  const { state: next = {} } = change.device;
  const { state: previous = {} } = change.previous;
  if (next.operating_state === undefined) return;
  if (previous.operating_state === undefined) return yield* catchUpTimer(change.device);
  yield* processRecipeCook(change);
  const transition = { next, previous };
  if (isComplete(transition)) yield* processDifferingOperatingState(change.device, transition);
  if (isFirst && hasLeftUnnoticed(change)) yield* catchUpTimer(change.device);
}

type Links = Pick<DeviceRecord, 'is_wifi_connected' | 'is_bt_connected'>;

/** Whether an appliance has lost a link that a guided recipe may need. */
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

/** Whether a recipe's cooker is idle, and isn't needed any more: people unplug and wash it while the dish is finished. */
function isLeftOver(state: RootState, { state: cook, guidedId }: DeviceRecord): boolean {
  const steps = recipeStepsSelector(state, { guidedId });
  if (!steps || !idleStates.includes(cook?.operating_state)) return false;
  const left = steps.slice(progressIndexSelector(state, { guidedId }));
  return !left.some(({ actions }) => actions?.some(({ command }) => cookerCommands.includes(command)));
}

/** Which of app, hub and probe has lost which, as an alert's code; nothing while the appliance is there. */
function findLoss(state: RootState, { deviceId, isCooker }: { deviceId: string; isCooker: boolean }) {
  const device = deviceSelector(state, { deviceId }) ?? {};
  const { is_wifi_connected, is_bt_connected, guidedId = '' } = device;
  // People switch it off once it has called for the last time.
  if (isCooker ? isLeftOver(state, device) : isFoodCalledSelector(state, { processId: guidedId }))
    return undefined;
  if (is_wifi_connected || (!isCooker && is_bt_connected)) return undefined;
  // The appliance may well be fine.
  if (cookLinkSelector(state, { deviceId }) === CookLink.PhoneOffline) return 'phone_offline';
  return isCooker ? 'device_not_available_smart_cooker' : 'device_not_available_thermometer';
}

/** Only a link that stays away is worth an alert, until it is back. */
const processBtAndWifiConnection = guarded(
  'error processing wifi connection: ',
  function* ({ device, previous }: Change) {
    const { device_id: deviceId = '', device: { model_number = '' } = {} } = device;
    if (!shouldRunBtAndWifiConnectedLogic(device, previous, model_number)) return;
    const lost = { deviceId, isCooker: smartCookerTypes.includes(model_number) };
    for (;;) {
      yield* delay(LOSS_PATIENCE_MS);
      const code = yield* select(findLoss, lost);
      if (!code) return;
      yield* raise(device, { code });
      let loss: string | undefined;
      // A phone that is back online may have lost the appliance all the same.
      do {
        yield* take([deviceActionCreators.updateDevice, networkActionCreators.setNetInfo]);
        loss = yield* select(findLoss, lost);
      } while (loss && (loss === code || code !== 'phone_offline'));
      yield* put(globalErrorActionCreators.processErrorMessage({ code, deviceId, removeFlag: true }));
      if (!loss) return;
    }
  },
);

const processGuidedCooking = guarded('error processing guided cooking: ', function* (change: Change) {
  const { device, previous } = change;
  const { guidedId, recipeId } = device;
  const sessions = yield* select(({ GuidedCooking }) => GuidedCooking.guidedSessions);
  if (!guidedId || !recipeId || !sessions[guidedId]) return;
  const transition = {
    next: seeForRecipe(device, device.state),
    previous: seeForRecipe(device, previous.state),
  };
  const led = findLedTimer(yield* select(timersForAllStepsSelector, { guidedId }));
  if (led && !led.timerFinished && hasFinishTimes(transition)) {
    yield* update(guidedId, led, followFinishTime(led, transition, Date.now()));
  }
  // Alerts of other appliances don't wait for it. A person who leaves the account has let go of the appliance themselves.
  yield* fork(function* () {
    yield* race({ heard: call(processBtAndWifiConnection, change), hasLeft: take(departures) });
  });
});

/** Turns what has changed at the appliances into alerts, and leads the timers of guided recipes along. */
export function followAppliances() {
  /** Those that have said since the app's start what they do. */
  const heard = new Set<string | undefined>();
  return guarded(
    'error message: ',
    function* ({ payload }: ReturnType<typeof smartDeviceActionCreators.handleNewDevicesData>) {
      const { devices, prevDevices } = payload;
      if (devices.length !== prevDevices.length) return;
      for (const [index, device] of devices.entries()) {
        const previous = prevDevices[index];
        if (!previous || isDeepEqual(device, previous)) continue;
        const change = { device, previous };
        const isFirst = device.state !== previous.state && !heard.has(device.device_id);
        if (isFirst) heard.add(device.device_id);
        yield* processStatusChanges(change);
        yield* processDeviceStateChanges(change, isFirst);
        yield* processGuidedCooking(change);
      }
    },
  );
}
