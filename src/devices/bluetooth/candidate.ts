/*
 * Gathers what is known about an appliance that is to be connected, from the advertising data in
 * the request, the store and the appliance's Bluetooth record.
 */
import { type SagaGenerator, select } from 'typed-redux-saga';
import type { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { modelNumberSelector } from '@/state/device/selectors';
import { getBluetoothRecord } from './requestTarget';

export type ConnectRequest = ReturnType<typeof bluetoothActionCreators.connect>['payload'];

/** The appliance that is being connected. */
export interface Candidate {
  request: ConnectRequest;
  deviceId: string;
  peripheralId: string;
  modelNumber: string;
  isFirstTime: boolean;
}

export function* identify(request: ConnectRequest): SagaGenerator<Candidate> {
  const { id: peripheralId, advertisingData = {} } = request.peripheral;
  const deviceId = advertisingData.device_id ?? '';
  const record = yield* getBluetoothRecord(deviceId);
  // Takes the first source that isn't empty. The store is asked only if the appliance didn't
  // advertise a model number.
  const modelNumber =
    advertisingData.model_number ||
    (yield* select(modelNumberSelector, { deviceId })) ||
    record?.device?.model_number ||
    '';
  // An onboarding value of 1, '1' or true counts as the first time. Without a record Number gives
  // NaN, so the result is false.
  return { request, deviceId, peripheralId, modelNumber, isFirstTime: Number(record?.onboarding) === 1 };
}
