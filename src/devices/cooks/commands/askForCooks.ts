import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { DeviceGetCommand } from '@/devices/protocol/actions';
import { checkConnectivity } from '@/devices/protocol/connectivity';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { modelNumberSelector } from '@/state/device/selectors';
import { sendCommand } from './sessionCommands';

/** Lets an appliance report what it cooks; the followed cooks are brought up to date by that. */
export function* askForCooks(deviceId: string): SagaGenerator<void> {
  const isHub = thermometerTypes.includes(yield* select(modelNumberSelector, { deviceId }));
  if (isHub && (yield* checkConnectivity({ deviceId })) === 'bluetooth') {
    yield* put(bluetoothActionCreators.read({ deviceId, updates: ['session_probe_list'] }));
  } else yield* sendCommand({ deviceId }, DeviceGetCommand.getState);
}
