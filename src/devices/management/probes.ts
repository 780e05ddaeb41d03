import type { Task } from 'redux-saga';
import { cancel, fork, put, type SagaGenerator, select, take } from 'typed-redux-saga';
import { getReadingTime } from '@/base/catalogue/probeReadings';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { retryUntilDelivered } from '@/cloud/rest/retryUntilDelivered';
import { reconnectAppliance } from '@/devices/bluetooth/reconnectAppliance';
import { addMissingProbeDetails, readServiceProbe } from '@/devices/protocol/compareProbeData';
import { checkConnectivity } from '@/devices/protocol/connectivity';
import { getRequestId } from '@/devices/protocol/requestId';
import type { Connectivity, RequestId } from '@/devices/protocol/types';
import { logEvent } from '@/platform/analytics';
import { finishSpan, startSpan } from '@/platform/crashReporting';
import { takeOutcome, withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { probeSelector } from '@/state/device/probeSelectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { ThermometerOperation } from './measuredOperations';

interface HubCommand {
  deviceId: string;
  requestId?: RequestId;
  command: string;
  data?: object;
}

/** Sends a command to a hub and waits for the response. Throws if the command fails. */
function* command({ deviceId, requestId = getRequestId('v2'), ...body }: HubCommand): SagaGenerator<void> {
  const own = { deviceId, requestId };
  yield* put(actions.deviceSetCommand({ ...own, ...body, version: 'v2' }));
  const outcome = yield* takeOutcome(actions.deviceSetCommandSuccess, actions.deviceSetCommandFailed, own);
  if (!outcome.succeeded) throw outcome.payload;
}

/** Readings younger than this count as current, in seconds. */
const FRESH_SEC = 2;

type Latest = ReturnType<typeof actions.getLatestProbeData>['payload'];

function* requestReadings({ deviceId, requestId }: Latest, connectivity: Connectivity | undefined) {
  const span = startSpan({
    ...ThermometerOperation.GET_LATEST_PROBE_DATA,
    attributes: { deviceId, requestId, connectivity },
  });
  let failure: unknown = Errors.RequestCanceled;
  try {
    yield* command({ deviceId, requestId, command: 'get-state/probes' });
    failure = undefined;
  } catch (error) {
    workerLog.warn('failed to get the latest probe data:', error);
    failure = error;
  } finally {
    finishSpan(span, failure);
  }
  return failure;
}

/** Makes sure that the readings of a hub's probe are current. Asks the hub for new ones if necessary. */
function* getLatestProbeData(request: Latest, isRequestRunning: boolean) {
  const { deviceId, address } = request;
  const outcome = { deviceId };
  const probe = yield* select(probeSelector, { probeAddress: address });
  const nowSec = Math.floor(Date.now() / 1000);
  const ageSec = nowSec - getReadingTime(probe ?? {}, nowSec);
  const connectivity = yield* checkConnectivity({ deviceId });
  // Whether the stored reading is the latest. Over Bluetooth it always is, because the hub sends every reading
  // automatically.
  const isLatest = connectivity === 'bluetooth' || (ageSec < FRESH_SEC && !isRequestRunning);
  const failure = isLatest ? undefined : yield* requestReadings(request, connectivity);
  yield* put(
    withMeta(
      failure ? actions.getLatestProbeDataFailed(failure) : actions.getLatestProbeDataSuccess(true),
      outcome,
    ),
  );
}

/**
 * Sends one request to each hub at a time. A new request replaces the running one. Its response contains all probes, so
 * it answers both callers.
 */
export function* watchLatestProbeData() {
  const running = new Map<string, Task>();
  while (true) {
    const { payload } = yield* take(actions.getLatestProbeData);
    const earlier = running.get(payload.deviceId);
    const isRequestRunning = earlier?.isRunning() ?? false;
    if (earlier) yield* cancel(earlier);
    running.set(payload.deviceId, yield* fork(getLatestProbeData, payload, isRequestRunning));
  }
}

export function* getProbeDockedList({ payload }: ReturnType<typeof actions.getProbeDockedList>) {
  const { deviceId, requestId = getRequestId('v2') } = payload;
  const link = yield* checkConnectivity({ deviceId });
  if (link === 'wifi') {
    const query = { requestId, command: 'get-state/probes' };
    yield* put(wifiActionCreators.publish({ deviceId, payload: query, version: 'v2' }));
  } else if (link) {
    yield* put(bluetoothActionCreators.read({ deviceId, updates: ['docked_list'] }));
  }
}

const service = { ...DEVICES_SERVICE };

/**
 * Connects to the hub, because this doesn't happen automatically while appliances are being set up. Errors are only
 * logged: the command to the hub then fails, too.
 */
function* ensureLink(deviceId: string) {
  if (yield* checkConnectivity({ deviceId })) return;
  try {
    yield* reconnectAppliance({ deviceId });
  } catch (error) {
    workerLog.warn('A hub with a new probe is out of reach:', error);
  }
}

function* registerWithHub({ address, ...own }: { deviceId: string; requestId?: RequestId; address: string }) {
  yield* ensureLink(own.deviceId);
  try {
    yield* command({ ...own, command: 'register-probe', data: { address } });
  } catch (error) {
    // Ignore the error if the hub reports the probe as registered. Then only the response was lost.
    const probe = yield* select(probeSelector, { probeAddress: address });
    if (!probe?.registered) throw error;
  }
}

/** Registers a probe with its hub, and then with the user's account. The app's pages only wait for the hub. */
export function* registerProbe({ payload }: ReturnType<typeof actions.registerProbe>) {
  const { deviceId, requestId, address, modelNumber } = payload;
  const probe = { address, device_id: deviceId, model_number: modelNumber };
  try {
    yield* registerWithHub({ deviceId, requestId, address });
    const stored = yield* select(probeSelector, { probeAddress: address });
    const serial_number = stored?.serial_number ?? '';
    // Try until the devices service responds. The hub already has the probe, so the user has no reason to repeat the
    // registration.
    const answer = yield* retryUntilDelivered(() =>
      fetchApi({ ...service, functionName: 'registerProbe', functionParams: [{ serial_number }] }),
    );
    workerLog.info('registerProbe response', answer);
    logEvent('accessory.registered_success', probe);
  } catch (error) {
    workerLog.error('Register probe API failed', error);
    const message = getPromiseError(error).message || 'failed to register probe';
    logEvent('accessory.registered_failed', { ...probe, error: message });
  }
}

function* sendProbeName(address: string, name: string) {
  const probe = yield* select(probeSelector, { probeAddress: address });
  let probeId = probe?.probe_id;
  if (!probeId && probe?.serial_number) {
    const found = yield* fetchApi({
      ...service,
      functionName: 'getProbes',
      functionParams: [probe.serial_number],
    });
    probeId = Array.isArray(found) ? found[0]?.probe_id : undefined;
  }
  if (!probeId) return;
  yield* fetchApi({
    ...service,
    functionName: 'updateProbe',
    functionParams: [probeId, { name }],
  });
}

const latestNames = new Map<string, string>();

export function* updateProbeName({ payload }: ReturnType<typeof actions.updateProbeName>) {
  const { deviceId, requestId, address, name } = payload;
  yield* command({ deviceId, requestId, command: 'update-probe', data: { address, name } });
  latestNames.set(address, name);
  const isLatestName = () => latestNames.get(address) === name;
  yield* retryUntilDelivered(() => sendProbeName(address, name), { isStillNeeded: isLatestName });
}

export function* getProbeByAddress({ payload: address }: ReturnType<typeof actions.getProbeByAddress>) {
  const probe = yield* fetchApi({
    ...service,
    functionName: 'getProbeByAddress',
    functionParams: [address],
  });
  yield* put(actions.updateProbe({ probeAddress: address, probe: readServiceProbe(probe) }));
}

/** Stores a probe that its hub lists as docked. */
export function* updateProbeInfoByBluetooth({
  payload: { probe },
}: ReturnType<typeof actions.updateProbeInfoByBluetooth>) {
  const { address, serial_number: serialNumber } = probe;
  if (!address) return;
  yield* put(actions.updateProbe({ probeAddress: address, probe }));
  yield* addMissingProbeDetails({ address, serialNumber });
}
