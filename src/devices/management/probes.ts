import type { Task } from 'redux-saga';
import { cancel, fork, put, type SagaGenerator, select, take } from 'typed-redux-saga';
import { getReadingTime } from '@/base/catalogue/probeReadings';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { untilHeard } from '@/cloud/rest/untilHeard';
import { restoreLink } from '@/devices/bluetooth/restoreLink';
import { completeProbe, readServiceProbe } from '@/devices/protocol/compareProbeData';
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
import { ThermometerWork } from './measuredWork';

interface HubCommand {
  deviceId: string;
  requestId?: RequestId;
  command: string;
  data?: object;
}

/** Has a hub carry out a command, and throws what went wrong. */
function* command({ deviceId, requestId = getRequestId('v2'), ...order }: HubCommand): SagaGenerator<void> {
  const own = { deviceId, requestId };
  yield* put(actions.deviceSetCommand({ ...own, ...order, version: 'v2' }));
  const outcome = yield* takeOutcome(actions.deviceSetCommandSuccess, actions.deviceSetCommandFailed, own);
  if (!outcome.succeeded) throw outcome.payload;
}

/** Younger readings count as the latest, in seconds. */
const FRESH_SEC = 2;

type Latest = ReturnType<typeof actions.getLatestProbeData>['payload'];

function* askForReadings({ deviceId, requestId }: Latest, connectivity: Connectivity | undefined) {
  const span = startSpan({
    ...ThermometerWork.GET_LATEST_PROBE_DATA,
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

/** Makes sure that the readings of a hub's probe are the latest. */
function* getLatestProbeData(request: Latest, isAsking: boolean) {
  const { deviceId, address } = request;
  const outcome = { deviceId };
  const probe = yield* select(probeSelector, { probeAddress: address });
  const nowSec = Math.floor(Date.now() / 1000);
  const ageSec = nowSec - getReadingTime(probe ?? {}, nowSec);
  const connectivity = yield* checkConnectivity({ deviceId });
  // Over Bluetooth the hub tells every reading by itself.
  const isLatest = connectivity === 'bluetooth' || (ageSec < FRESH_SEC && !isAsking);
  const failure = isLatest ? undefined : yield* askForReadings(request, connectivity);
  yield* put(
    withMeta(
      failure ? actions.getLatestProbeDataFailed(failure) : actions.getLatestProbeDataSuccess(true),
      outcome,
    ),
  );
}

/**
 * A hub is asked once at a time. Its answer holds all its probes, so that an earlier caller gets the outcome of the latest
 * question.
 */
export function* watchLatestProbeData() {
  const running = new Map<string, Task>();
  while (true) {
    const { payload } = yield* take(actions.getLatestProbeData);
    const earlier = running.get(payload.deviceId);
    const isAsking = earlier?.isRunning() ?? false;
    if (earlier) yield* cancel(earlier);
    running.set(payload.deviceId, yield* fork(getLatestProbeData, payload, isAsking));
  }
}

export function* getProbeDockedList({ payload }: ReturnType<typeof actions.getProbeDockedList>) {
  const { deviceId, requestId = getRequestId('v2') } = payload;
  const link = yield* checkConnectivity({ deviceId });
  if (link === 'wifi') {
    const order = { requestId, command: 'get-state/probes' };
    yield* put(wifiActionCreators.publish({ deviceId, payload: order, version: 'v2' }));
  } else if (link) {
    yield* put(bluetoothActionCreators.read({ deviceId, updates: ['docked_list'] }));
  }
}

const service = { ...DEVICES_SERVICE };

/** While appliances are set up, none comes back by itself. The hub's outcome tells whether it has worked. */
function* ensureLink(deviceId: string) {
  if (yield* checkConnectivity({ deviceId })) return;
  try {
    yield* restoreLink({ deviceId });
  } catch (error) {
    workerLog.warn('A hub with a new probe is out of reach:', error);
  }
}

function* registerWithHub({ address, ...own }: { deviceId: string; requestId?: RequestId; address: string }) {
  yield* ensureLink(own.deviceId);
  try {
    yield* command({ ...own, command: 'register-probe', data: { address } });
  } catch (error) {
    // The hub's answer may get lost, and it reports what it has done all the same.
    const probe = yield* select(probeSelector, { probeAddress: address });
    if (!probe?.registered) throw error;
  }
}

/** Makes a probe the hub's, and then the user's. Screens follow the hub's outcome. */
export function* registerProbe({ payload }: ReturnType<typeof actions.registerProbe>) {
  const { deviceId, requestId, address, modelNumber } = payload;
  const probe = { address, device_id: deviceId, model_number: modelNumber };
  try {
    yield* registerWithHub({ deviceId, requestId, address });
    const stored = yield* select(probeSelector, { probeAddress: address });
    const serial_number = stored?.serial_number ?? '';
    // The hub has it already, and nobody would ask for it again.
    const answer = yield* untilHeard(() =>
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

function* tellProbeName(address: string, name: string) {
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

/** Renames a probe on its hub, which then reports the new name, and for the devices service. */
export function* updateProbeName({ payload }: ReturnType<typeof actions.updateProbeName>) {
  const { deviceId, requestId, address, name } = payload;
  yield* command({ deviceId, requestId, command: 'update-probe', data: { address, name } });
  latestNames.set(address, name);
  const isWanted = () => latestNames.get(address) === name;
  yield* untilHeard(() => tellProbeName(address, name), { isWanted });
}

export function* getProbeByAddress({ payload: address }: ReturnType<typeof actions.getProbeByAddress>) {
  const probe = yield* fetchApi({
    ...service,
    functionName: 'getProbeByAddress',
    functionParams: [address],
  });
  yield* put(actions.updateProbe({ probeAddress: address, probe: readServiceProbe(probe) }));
}

/** A probe that its hub lists as docked. */
export function* updateProbeInfoByBluetooth({
  payload: { probe },
}: ReturnType<typeof actions.updateProbeInfoByBluetooth>) {
  const { address, serial_number: serialNumber } = probe;
  if (!address) return;
  yield* put(actions.updateProbe({ probeAddress: address, probe }));
  yield* completeProbe({ address, serialNumber });
}
