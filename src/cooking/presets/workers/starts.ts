/*
 * Turns the start of a preset into commands for appliances. For a single appliance it completes
 * the values, dispatches the command and doesn't wait for the outcome. For probes it groups the
 * selection by hub, gets current readings, evaluates the alert rules for each probe and waits for
 * each start, so that it can count failures. Success, failure and loading of a probe start go to
 * the calculator's start state, which the failure message also uses to notice a newer start.
 */
import { all, delay, put, putResolve, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { smartCookerTypes } from '@/base/catalogue/appliances';
import { removeProbeNumber } from '@/base/catalogue/audioClips';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { getRemovalTemp } from '@/base/catalogue/heatRemoval';
import { APP_ERROR, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { randomNumber, randomUuid } from '@/base/randomIds';
import { withNewIds } from '@/devices/cooks/alertRules';
import { handlePreheat } from '@/devices/cooks/cookerCook';
import { getNotificationData } from '@/devices/cooks/notificationData';
import { awaitFreshReadings } from '@/devices/management/freshReadings';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { userSelector } from '@/state/auth/selectors';
import { calculatorActionCreators as actions } from '@/state/calculator/actions';
import { presetStartStateSelector } from '@/state/calculator/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import { evaluateAlertRules } from '@/state/device/alertFormulas';
import { probeInternalTempSelector, probeSelector } from '@/state/device/probeSelectors';
import { deviceSelector, featureCompatibilitiesSelector } from '@/state/device/selectors';
import { processActionCreators } from '@/state/process/actions';
import type { ProcessInstructions } from '@/state/process/types';
import { showStartFailures } from '../showStartFailures';

/**
 * Derived from the action creators, so a change to a payload shows up here as a type error.
 */
type DeviceStart = ReturnType<typeof actions.calculatorSetDevice>['payload'];
type ThermometerStart = ReturnType<typeof actions.calculatorSetThermometers>['payload'];
type SelectedProbe = ThermometerStart['selectedDevices'][number];

/** How long the app shows that no cook has started, in ms. */
const FAILURE_MS = 5000;

/**
 * Does nothing unless there are both a session to store under and instructions to store.
 */
function* storeInstructions(sessionId: unknown, processInstructions: ProcessInstructions | undefined) {
  if (!sessionId || !processInstructions) return;
  yield* put(
    processActionCreators.addProcessInstructions({ sessionId: String(sessionId), processInstructions }),
  );
}

/** Returns a preset's values, together with the other data that a cooker needs for a cook. */
function* completeCookerValue(value: Record<string, unknown>, deviceDevice: { model_number?: string }) {
  const { user_id: userId = '' } = yield* select(userSelector);
  const preheated = handlePreheat(value, {
    deviceDevice,
    compatibilities: yield* select(featureCompatibilitiesSelector),
    appVersion: yield* select(({ App }) => App.deviceInfo.APP_VERSION),
  });
  // `notification` comes last and replaces a value of that name in the preset.
  return { ...preheated, notification: getNotificationData({ userId }) };
}

/** Starts a preset on a cooker. The outcome is reported with the id of the command, which is among the values. */
function* startOnDevice({ payload }: { payload: DeviceStart }): SagaGenerator<void> {
  const { deviceId, sendResults, processInstructions } = payload;
  // A device that isn't in the state gets an empty model number instead of causing an error.
  const { device = {} } = (yield* select(deviceSelector, { deviceId })) ?? {};
  const isCooker = smartCookerTypes.includes(device.model_number ?? '');
  const value: Record<string, unknown> = isCooker
    ? yield* completeCookerValue(sendResults, device)
    : sendResults;
  // The cast checks nothing. Without a command among the values, the id is undefined.
  const requestId = value.command as number | undefined;
  // `put` doesn't wait for the appliance, so the instructions below are stored even if the cook
  // later fails to start.
  yield* put(deviceActionCreators.startCook({ deviceId, requestId, data: value, notifiesAllPhones: true }));
  yield* storeInstructions(value.session_id, processInstructions);
}

/**
 * Requests current readings, since formulas in the preset's alert rules start from the food's current temperature. A
 * hub answers with all its probes.
 */
function* refreshReadings(deviceId: string, addresses: readonly string[]): SagaGenerator<void> {
  const probes = yield* all(addresses.map((probeAddress) => select(probeSelector, { probeAddress })));
  // These are time stamps, so the smallest belongs to the oldest reading. A probe without a
  // reading counts as 0 and is chosen first: for 500, 0 and 300, the second address is used.
  const ages = probes.map((probe) => probe?.time_stamp ?? 0);
  const address = addresses[ages.indexOf(Math.min(...ages))] ?? '';
  yield* awaitFreshReadings(deviceId, address);
}

/**
 * Throws if the probe can't start. Call it only after the hub's readings were refreshed, because
 * the formulas use the temperature in the state.
 */
function* startOnProbe(probe: SelectedProbe, start: ThermometerStart): SagaGenerator<void> {
  // Each probe without a session gets its own, so the instructions of several probes are stored
  // separately.
  const { deviceId, subDeviceId: address, sessionId = randomUuid(), insteadOf } = probe;
  const { resultData, processInstructions, historyData, isFavorite } = start;
  const { sendResults, notifications = [] } = resultData;
  const { target_temp: targetTemp, remove_temp } = sendResults as Record<string, number>;
  const removeTemp = getRemovalTemp({ removal: remove_temp, target: targetTemp });
  const initialTemp = yield* select(probeInternalTempSelector, { probeAddress: address });
  // A favourite's audio clips may name the probe it was saved with, so that number is removed
  // first.
  const rules = evaluateAlertRules(isFavorite ? notifications.map(removeProbeNumber) : notifications, {
    initialTemp,
    targetTemp,
    removeTemp,
  });
  // `putResolve` waits for the promise of the action and throws if it's rejected; with `put`,
  // failures would go unnoticed. The keys after `sendResults` override the preset's own.
  yield* putResolve(
    deviceActionCreators.startCookPromise({
      deviceId,
      requestId: randomNumber(),
      sessionId,
      insteadOf,
      data: {
        ...sendResults,
        cooking_category: isFavorite ? COOKING_CATEGORY.FAVORITE : COOKING_CATEGORY.CALCULATOR,
        cooking_state_notifications: withNewIds(rules),
        probe_address: address,
      },
      historyData,
    }),
  );
  // Reached only if the cook has started, unlike on a cooker.
  yield* storeInstructions(sessionId, processInstructions);
}

/** Shows for a while that nothing has started. A new start replaces this message. */
function* showFailure(error: unknown): SagaGenerator<void> {
  // There is no error if no probe was selected. The empty message then leads to the default text
  // below.
  const { message } = error === undefined ? { message: '' } : getPromiseError(error);
  const translationKey = 'errors:calculator.failedToSetDevice';
  const failure = {
    code: APP_ERROR.REQUEST_FAILED,
    message: message || 'Failed to set device',
    translationKey,
  };
  yield* put(actions.calculatorSetFailed(failure));
  // Remembers this exact state object. If the state has been replaced after the delay, a newer
  // start owns it, and clearing it would hide that start's progress or error.
  const shown = yield* select(presetStartStateSelector);
  yield* delay(FAILURE_MS);
  if ((yield* select(presetStartStateSelector)) === shown) yield* put(actions.calculatorSetSuccess());
}

/** Starts the same preset on several probes. If one of them fails, the others still start. */
function* startOnThermometers({ payload }: { payload: ThermometerStart }): SagaGenerator<void> {
  const { selectedDevices } = payload;
  // Replaces the message of an earlier failure and shows that loading has begun.
  yield* put(actions.calculatorSet());
  // Holds one entry for each probe that failed, in the order of failing. Each run of the saga has
  // its own list.
  const failures: unknown[] = [];
  let hasStarted = false;

  // Catches every error itself, because `all` cancels the remaining probes as soon as one of them
  // throws.
  function* start(probe: SelectedProbe): SagaGenerator<void> {
    try {
      yield* startOnProbe(probe, payload);
      // Loading ends with the first probe that cooks, even while others are still starting.
      if (!hasStarted) yield* put(actions.calculatorSetSuccess());
      hasStarted = true;
    } catch (error) {
      workerLog.error('calculatorSetDevice error:', error);
      failures.push(error);
    }
  }

  function* startOnHub(deviceId: string): SagaGenerator<void> {
    const probes = selectedDevices.filter((probe) => probe.deviceId === deviceId);
    try {
      yield* refreshReadings(
        deviceId,
        probes.map(({ subDeviceId }) => subDeviceId),
      );
    } catch (error) {
      workerLog.error('getThermometerSetValues error:', error);
      // Without readings none of the hub's probes is started. The error is added once per probe,
      // so a hub with two probes counts as two failures in the message.
      failures.push(...probes.map(() => error));
      return;
    }
    yield* all(probes.map(start));
  }

  // The set leaves one entry per hub: probes on hubs a, a and b give a and b. Hubs run in
  // parallel, so a slow one doesn't delay the others.
  yield* all([...new Set(selectedDevices.map(({ deviceId }) => deviceId))].map(startOnHub));
  // Evaluated once all hubs are done. The full error state is only for a start where nothing
  // cooks; partial failures just report their number.
  if (!hasStarted) yield* showFailure(failures[0]);
  else if (failures.length > 0) showStartFailures(failures.length);
}

/**
 * With `takeEvery`, a new start doesn't cancel an earlier one, so several can be in progress or
 * showing a failure at the same time.
 */
export function* calculatorStartSaga() {
  yield* takeEvery(
    actions.calculatorSetDevice,
    withErrorLogging('calculatorSetDevice error:', startOnDevice),
  );
  yield* takeEvery(
    actions.calculatorSetThermometers,
    withErrorLogging('calculatorSetDevice error:', startOnThermometers),
  );
}
