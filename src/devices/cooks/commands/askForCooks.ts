import { delay, fork, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { DeviceGetCommand } from '@/devices/protocol/actions';
import { checkConnectivity } from '@/devices/protocol/connectivity';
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

/** How long an appliance may take to say what it cooks, in ms. */
const REPORT_LIMIT_MS = 3000;

/** Lets an appliance report what it cooks; the followed cooks are brought up to date by that. */
function* ask(deviceId: string): SagaGenerator<void> {
  const isHub = thermometerTypes.includes(yield* select(modelNumberSelector, { deviceId }));
  if (isHub && (yield* checkConnectivity({ deviceId })) === 'bluetooth') {
    yield* put(bluetoothActionCreators.read({ deviceId, updates: ['session_probe_list'] }));
  } else yield* sendCommand({ deviceId }, DeviceGetCommand.getState);
}

/** An oven's short reports leave out what was set. */
const isWhole = ({ device }: ApplianceUpdate) =>
  device?.cooking_sessions?.every(({ settings }) => settings) ?? true;

/** Asks an appliance what it does. Gives nothing when it doesn't say. */
function* askForReport(deviceId: string, isEnough = (update: ApplianceUpdate) => !!listCooks(update)) {
  if (!(yield* select(isConnectedSelector, { deviceId }))) return undefined;
  yield* fork(ask, deviceId);
  const { report } = yield* race({
    report: takePayload(
      processActionCreators.notify,
      (update) => update.deviceId === deviceId && isEnough(update),
    ),
    silence: delay(REPORT_LIMIT_MS),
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
export function* askForCooks(deviceId: string): SagaGenerator<string[] | undefined> {
  const report = yield* askForReport(deviceId);
  return report && listCooks(report);
}
