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
import { sendWarningNotificationForBleOnly } from '@/devices/bluetooth/ownAlerts';
import { guarded } from '@/state/access/guarded';
import { probeNameSelector } from '@/state/device/probeSelectors';
import { deviceNameSelector, distinctNameSelector, uniqueDevicesSelector } from '@/state/device/selectors';
import { globalErrorActionCreators as actions } from '@/state/globalError/actions';
import { errorIsShow, errorNotificationsSelector, errorShowKey } from '@/state/globalError/selectors';
import type { ErrorNotificationEntry, GlobalErrorRequest } from '@/state/globalError/types';
import { isCookHeardSelector } from '@/state/process/heard';
import { getSessionDeviceByAddress, isProbeUsedInToafSession } from '@/state/process/probeCooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { createMessage, getMessageId } from './alertMessage';
import { getButtonActions, LEGACY_GLOBAL_ERRORS } from './alertTable';
import { keepUnreadNews } from './unreadNews';

/** Between two alerts. */
const PAUSE_MS = 500;

const processNewErrorMessage = guarded(
  'error handling new error message: ',
  function* (request: GlobalErrorRequest) {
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
  // What somebody is reading stays until they close it.
  const isRead = (yield* select(errorIsShow)) && (yield* select(errorShowKey)) === id;
  if (!isRead) yield* put(actions.deleteError(id));
}

/** Makes a message of one request after the other. One that is taken back waits for nothing. */
function* watchNewGlobalErrorProcessingRequests() {
  /** By the ids of their messages, the oldest first. */
  const waiting = new Map<string, GlobalErrorRequest>();
  yield* takeEvery(actions.processErrorMessage, function* ({ payload }) {
    const id = getMessageId(payload);
    if (!payload.removeFlag) return void waiting.set(id, payload);
    waiting.delete(id);
    yield* processRemoveMessage(id);
  });
  yield* takeLeading(actions.processErrorMessage, function* () {
    for (const [id, request] of waiting) {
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
  for (const action of create ? [create(params)].flat() : []) yield* put(action);
}

const isSameAlert = (first: ErrorNotificationEntry | undefined, second: ErrorNotificationEntry) =>
  first?.deviceId === second.deviceId &&
  first.data.system_alert === second.data.system_alert &&
  first.data.system_component === second.data.system_component &&
  first.data.probe?.address === second.data.probe?.address;

/** An oven tells itself what the matter is with the probe that it cooks by, as long as it is heard. */
function isLeftToOven(state: RootState, { deviceId, data }: ErrorNotificationEntry): boolean {
  const address = data.system_component === SystemComponents.PROBE ? data.probe?.address : undefined;
  if (!address) return false;
  const facts = { processes: uniqueProcessesSelector(state), devices: uniqueDevicesSelector(state) };
  const oven = getSessionDeviceByAddress(facts, address).device_id;
  return (
    isProbeUsedInToafSession(facts, { address, deviceId }) && isCookHeardSelector(state, { deviceId: oven })
  );
}

const notifyGlobalError = guarded(
  'saga process notify global error error',
  function* ({ payload }: ReturnType<typeof actions.notifyGlobalError>) {
    const { deviceId, globalError } = payload;
    if (!deviceId) return;
    // The phone's own notification may take its time, and the alert doesn't wait for it.
    yield* fork(sendWarningNotificationForBleOnly, { deviceId, globalError });
    if (globalError.system_alert === undefined) return;
    const entry = { deviceId, data: globalError };
    if (yield* select(isLeftToOven, entry)) return;
    const { systemAlerts } = yield* select(errorNotificationsSelector);
    if (!isSameAlert(systemAlerts.at(-1), entry)) yield* put(actions.pushSystemAlert(entry));
  },
);

/** Brings alerts to the person: each gets its words and waits for its turn in the alert drawer. */
export function* globalErrorRootSaga() {
  yield* takeLatest(actions.processButtonTap, processButtonTap);
  yield* takeEvery(actions.notifyGlobalError, notifyGlobalError);
  yield* keepUnreadNews();
  yield* watchNewGlobalErrorProcessingRequests();
}
