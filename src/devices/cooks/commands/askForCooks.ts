import { delay, fork, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { DeviceGetCommand } from '@/devices/protocol/actions';
import { checkConnectivity } from '@/devices/protocol/connectivity';
import { drawRequestId } from '@/devices/protocol/createProtocol';
import type { RequestId } from '@/devices/protocol/types';
import { takePayload } from '@/state/access/outcome';
import { implementPromiseAction } from '@/state/access/promiseAction';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import type { deviceActionCreators as actions } from '@/state/device/actions';
import { isConnectedSelector } from '@/state/device/reachability';
import { modelNumberSelector } from '@/state/device/selectors';
import { processActionCreators } from '@/state/process/actions';
import { listCooks } from '@/state/process/listCooks';
import type { ApplianceUpdate } from '@/state/process/types';
import { sendCommand } from './sessionCommands';

/** How long an appliance may take to say what it cooks while somebody waits, in ms. */
const REPORT_LIMIT_MS = 3000;
/** The same over the cloud where nobody does, and a wrong word would end a recipe. */
export const PATIENT_LIMIT_MS = 10_000;

/** Lets an appliance report what it cooks; the followed cooks are brought up to date by that. */
function* ask(deviceId: string, requestId: RequestId): SagaGenerator<void> {
  const isHub = thermometerTypes.includes(yield* select(modelNumberSelector, { deviceId }));
  if (isHub && (yield* checkConnectivity({ deviceId })) === 'bluetooth') {
    yield* put(bluetoothActionCreators.read({ deviceId, updates: ['session_probe_list'] }));
  } else yield* sendCommand({ deviceId, requestId }, DeviceGetCommand.getState);
}

/** An oven's short reports leave out what was set. */
const isWhole = ({ device }: ApplianceUpdate) =>
  device?.cooking_sessions?.every(({ settings }) => settings) ?? true;

const tellsCooks = (update: ApplianceUpdate) => !!listCooks(update);

/** Asks an appliance what it does. Gives nothing when it doesn't say. */
function* askForReport(deviceId: string, isEnough = tellsCooks, limitMs = REPORT_LIMIT_MS) {
  if (!(yield* select(isConnectedSelector, { deviceId }))) return undefined;
  const requestId = yield* drawRequestId(deviceId);
  yield* fork(ask, deviceId, requestId);
  const { report } = yield* race({
    report: takePayload(
      processActionCreators.notify,
      (update) =>
        update.deviceId === deviceId &&
        isEnough(update) &&
        // What answers an earlier question may be older than the cook.
        (update.answerTo === undefined || String(update.answerTo) === String(requestId)),
    ),
    silence: delay(limitMs),
  });
  return report;
}

/** What a cooker or an oven does, by its own word. */
export const readAppliancePromise = (action: ReturnType<typeof actions.readAppliancePromise>) =>
  implementPromiseAction(action, function* () {
    const isEnough = (update: ApplianceUpdate) => !!listCooks(update) && isWhole(update);
    const report = yield* askForReport(action.payload.deviceId, isEnough);
    return report?.device;
  });

/** Asks an appliance for its cooks. Gives their session ids as texts; nothing when it doesn't say. */
export function* askForCooks(deviceId: string, limitMs?: number): SagaGenerator<string[] | undefined> {
  const report = yield* askForReport(deviceId, tellsCooks, limitMs);
  return report && listCooks(report);
}
