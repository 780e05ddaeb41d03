import { delay, fork, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { DeviceGetCommand } from '@/devices/protocol/actions';
import { checkConnectivity } from '@/devices/protocol/connectivity';
import { createRequestId } from '@/devices/protocol/createProtocol';
import type { RequestId } from '@/devices/protocol/types';
import { takePayload } from '@/state/access/outcome';
import { implementPromiseAction } from '@/state/access/promiseAction';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import type { deviceActionCreators as actions } from '@/state/device/actions';
import { isConnectedSelector } from '@/state/device/reachability';
import { modelNumberSelector } from '@/state/device/selectors';
import { processActionCreators } from '@/state/process/actions';
import { listReportedCookIds } from '@/state/process/listReportedCookIds';
import type { DecodedApplianceReport } from '@/state/process/types';
import { sendCommand } from './sessionCommands';

/** How long to wait for an appliance's report while the user waits, in ms. */
const REPORT_LIMIT_MS = 3000;
/**
 * How long to wait for a report through the cloud if no user waits, in ms. Without the report, a recipe might end by
 * mistake.
 */
export const BACKGROUND_REPORT_LIMIT_MS = 10_000;

/** Requests an appliance's state. The report also updates the records of its cooks. */
function* requestState(deviceId: string, requestId: RequestId): SagaGenerator<void> {
  const isHub = thermometerTypes.includes(yield* select(modelNumberSelector, { deviceId }));
  if (isHub && (yield* checkConnectivity({ deviceId })) === 'bluetooth') {
    yield* put(bluetoothActionCreators.read({ deviceId, updates: ['session_probe_list'] }));
  } else yield* sendCommand({ deviceId, requestId }, DeviceGetCommand.getState);
}

/** Whether a report includes the settings of all cooks. Short reports of ovens don't. */
const isWhole = ({ device }: DecodedApplianceReport) =>
  device?.cooking_sessions?.every(({ settings }) => settings) ?? true;

const includesCooks = (update: DecodedApplianceReport) => !!listReportedCookIds(update);

/** Requests a report from an appliance. Undefined if the appliance is offline or doesn't answer in time. */
function* requestReport(deviceId: string, isEnough = includesCooks, limitMs = REPORT_LIMIT_MS) {
  if (!(yield* select(isConnectedSelector, { deviceId }))) return undefined;
  const requestId = yield* createRequestId(deviceId);
  yield* fork(requestState, deviceId, requestId);
  const { report } = yield* race({
    report: takePayload(
      processActionCreators.notify,
      (update) =>
        update.deviceId === deviceId &&
        isEnough(update) &&
        // Ignore answers to earlier requests: they may be older than the cook.
        (update.requestId === undefined || String(update.requestId) === String(requestId)),
    ),
    silence: delay(limitMs),
  });
  return report;
}

/** Requests the current state of a cooker or an oven. */
export const readAppliancePromise = (action: ReturnType<typeof actions.readAppliancePromise>) =>
  implementPromiseAction(action, function* () {
    const isEnough = (update: DecodedApplianceReport) => !!listReportedCookIds(update) && isWhole(update);
    const report = yield* requestReport(action.payload.deviceId, isEnough);
    return report?.device;
  });

/** Requests the session ids of an appliance's cooks. Undefined if the appliance doesn't answer. */
export function* requestCookIds(deviceId: string, limitMs?: number): SagaGenerator<string[] | undefined> {
  const report = yield* requestReport(deviceId, includesCooks, limitMs);
  return report && listReportedCookIds(report);
}
