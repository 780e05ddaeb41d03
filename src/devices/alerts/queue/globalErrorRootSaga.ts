/*
 * Turns requests for alerts into messages in the store, at least 500 ms apart, and carries out
 * what their buttons do. `processErrorMessage` fills a map of waiting requests, from which a
 * single loop takes the oldest, builds its message and stores it under an id made from the
 * request. Reports of appliances take another path: `notifyGlobalError` starts the phone's
 * notification and adds system alerts to a list of their own. The root saga only starts watchers,
 * so none of its lines holds up the next.
 */
import type { UnknownAction } from '@reduxjs/toolkit';
import {
  delay,
  fork,
  put,
  type SagaGenerator,
  select,
  takeEvery,
  takeLatest,
  takeLeading,
} from 'typed-redux-saga';
import { SystemComponents } from '@/base/catalogue/statusCodes';
import { sendWarningNotificationForBleOnly } from '@/devices/bluetooth/bluetoothAlerts';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { probeNameSelector } from '@/state/device/probeSelectors';
import { deviceNameSelector, distinctNameSelector, uniqueDevicesSelector } from '@/state/device/selectors';
import { globalErrorActionCreators as actions } from '@/state/globalError/actions';
import { errorIsShow, errorNotificationsSelector, errorShowKey } from '@/state/globalError/selectors';
import type { ErrorNotificationEntry, GlobalErrorRequest } from '@/state/globalError/types';
import { isCookConnectedSelector } from '@/state/process/cookConnection';
import { getSessionDeviceByAddress, isProbeUsedInToafSession } from '@/state/process/probeCooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { createMessage, getMessageId } from './alertMessage';
import { getButtonActions, LEGACY_GLOBAL_ERRORS } from './alertTable';
import { repeatUnreadAlerts } from './unreadAlerts';

/** Time between two alerts, in ms. */
const PAUSE_MS = 500;

const processNewErrorMessage = withErrorLogging(
  'error handling new error message: ',
  function* (request: GlobalErrorRequest) {
    // Codes without a row are dropped here, but the loop still pauses after them.
    const row = LEGACY_GLOBAL_ERRORS[request.code];
    if (!row) return;
    const { deviceId, probeAddress } = request;
    const deviceName = yield* select(deviceNameSelector, { deviceId });
    const distinctName = yield* select(distinctNameSelector, { deviceId });
    const probeName = yield* select(probeNameSelector, { probeAddress });
    const error = createMessage(request, row, { deviceName, distinctName, probeName });
    yield* put(actions.setError({ id: getMessageId(request), error }));
  },
);

function* processRemoveMessage(id: string): SagaGenerator<void> {
  // An alert that the user is reading stays until they close it.
  const isRead = (yield* select(errorIsShow)) && (yield* select(errorShowKey)) === id;
  if (!isRead) yield* put(actions.deleteError(id));
}

/** Turns requests into messages, one after the other. Requests to remove an alert don't wait. */
function* watchNewGlobalErrorProcessingRequests() {
  /** Waiting requests by the ids of their messages, oldest first. */
  const waiting = new Map<string, GlobalErrorRequest>();
  // This watcher has to start before the next one. Both get an action in the order in which they
  // started, so the request is in the map by the time the loop looks for it. A second request with
  // the same id replaces the waiting one but keeps its place.
  yield* takeEvery(actions.processErrorMessage, function* ({ payload }) {
    const id = getMessageId(payload);
    if (!payload.removeFlag) return void waiting.set(id, payload);
    waiting.delete(id);
    yield* processRemoveMessage(id);
  });
  // Actions that arrive while the loop runs don't start another one. They needn't, because
  // iterating over a Map also reaches entries that are added meanwhile, even during the last
  // pause.
  yield* takeLeading(actions.processErrorMessage, function* () {
    for (const [id, request] of waiting) {
      // Deleted first, so that a request with the same id that comes during the pause is a new
      // entry and gets its turn at the end.
      waiting.delete(id);
      yield* processNewErrorMessage(request);
      yield* delay(PAUSE_MS);
    }
  });
}

type ButtonAction = (params: unknown) => UnknownAction | UnknownAction[];

function* processButtonTap({ payload }: ReturnType<typeof actions.processButtonTap>) {
  const { code, index, params } = payload;
  const create = getButtonActions(code)?.[index] as ButtonAction | undefined;
  // A button without an action, such as the second one of `gc_no_response`, dispatches nothing.
  // `sendAgain` can return two actions, which are dispatched in their order.
  for (const action of create ? [create(params)].flat() : []) yield* put(action);
}

/**
 * If the list is still empty, `first` is undefined. The comparison then ends at the device,
 * because `second` has an id, and `first.data` isn't read.
 */
const isSameAlert = (first: ErrorNotificationEntry | undefined, second: ErrorNotificationEntry) =>
  first?.deviceId === second.deviceId &&
  first.data.system_alert === second.data.system_alert &&
  first.data.system_component === second.data.system_component &&
  first.data.probe?.address === second.data.probe?.address;

/**
 * Whether an alert is about the probe of a connected oven. The app ignores such alerts, because the oven reports the
 * problem itself.
 */
function isReportedByOven(state: RootState, { deviceId, data }: ErrorNotificationEntry): boolean {
  const address = data.system_component === SystemComponents.PROBE ? data.probe?.address : undefined;
  if (!address) return false;
  const records = { processes: uniqueProcessesSelector(state), devices: uniqueDevicesSelector(state) };
  const oven = getSessionDeviceByAddress(records, address).device_id;
  return (
    isProbeUsedInToafSession(records, { address, deviceId }) &&
    isCookConnectedSelector(state, { deviceId: oven })
  );
}

const notifyGlobalError = withErrorLogging(
  'saga process notify global error error',
  function* ({ payload }: ReturnType<typeof actions.notifyGlobalError>) {
    const { deviceId, globalError } = payload;
    if (!deviceId) return;
    // Runs in the background: the phone's notification may take a while, and the alert in the app doesn't wait for it.
    yield* fork(sendWarningNotificationForBleOnly, { deviceId, globalError });
    if (globalError.system_alert === undefined) return;
    const entry = { deviceId, data: globalError };
    if (yield* select(isReportedByOven, entry)) return;
    const { systemAlerts } = yield* select(errorNotificationsSelector);
    // Only the last entry counts: the alerts A, A give one entry, but A, B, A give three.
    if (!isSameAlert(systemAlerts.at(-1), entry)) yield* put(actions.pushSystemAlert(entry));
  },
);

/** Creates the messages of alerts and queues them for the alert drawer. */
export function* globalErrorRootSaga() {
  yield* takeLatest(actions.processButtonTap, processButtonTap);
  yield* takeEvery(actions.notifyGlobalError, notifyGlobalError);
  yield* repeatUnreadAlerts();
  yield* watchNewGlobalErrorProcessingRequests();
}
