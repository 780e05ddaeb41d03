import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import type { DataTypeEnum } from '@/base/catalogue/dataTypes';
import { TV12NameToAttribute } from '@/base/catalogue/hubAttributes';
import { type CommandEntry, commandServiceMap, TV12CommandRequest } from '@/base/catalogue/hubCommands';
import { actionToCharacteristic, characteristicToAction } from '@/base/catalogue/profiles';
import { workerLog } from '@/base/log';
import type { AttributeTable } from '@/devices/protocol/codecs/attributeRecords';
import { shortUUID } from '@/devices/protocol/codecs/uuids';
import type { RequestId } from '@/devices/protocol/types';
import type { CharacteristicAddress } from '@/platform/bluetooth/types';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { btUniqueDeviceSelector } from '@/state/bluetooth/selectors';
import type { BleRequest, BluetoothDeviceRecord } from '@/state/bluetooth/types';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import type { RootState } from '@/state/slices';

/** The characteristic that a request is for, and how its value is encoded. The IDs are empty if they aren't known. */
export interface BleRequestTarget extends CharacteristicAddress {
  dataType?: DataTypeEnum;
  /** `commandType` and `nameToAttribute` are set only for appliances that accept commands. */
  commandType?: CommandEntry;
  nameToAttribute?: AttributeTable;
  requestId?: RequestId;
}

type RequestFields = Partial<Pick<BleRequest, 'deviceId' | 'update' | 'command' | 'requestId'>>;

const hubCommands: Readonly<Record<string, Readonly<Record<string, CommandEntry>> | undefined>> =
  TV12CommandRequest;

function findTarget(
  state: RootState,
  { deviceId = '', update = '', command = '', requestId }: RequestFields,
) {
  const record = btUniqueDeviceSelector(state)[deviceId];
  const spec = actionToCharacteristic[record?.category_id ?? '']?.[update];
  const modelNumber = record?.device?.model_number ?? '';
  // Whether the appliance accepts this command over Bluetooth. Hubs accept all commands, ovens only those for file
  // transfer.
  const takesCommands =
    thermometerTypes.includes(modelNumber) ||
    (smartToafTypes.includes(modelNumber) && update === commandServiceMap.ftp.commandRequest);
  return {
    peripheralId: record?.peripheral?.id ?? '',
    serviceUUID: spec?.service_uuid ?? '',
    characteristicUUID: spec?.characteristic_uuid ?? '',
    dataType: spec?.data_type,
    ...(takesCommands && {
      commandType: hubCommands[update]?.[command],
      nameToAttribute: TV12NameToAttribute,
    }),
    requestId,
  };
}

/** Returns the target of a request. Its IDs are empty if they aren't known. Never throws. */
export function* getRequestPayload(question: RequestFields): SagaGenerator<BleRequestTarget> {
  try {
    return yield* select(findTarget, question);
  } catch (error) {
    workerLog.error('getRequestPayload error:', error);
    return { peripheralId: '', serviceUUID: '', characteristicUUID: '' };
  }
}

export const getBluetoothRecord = (deviceId: string) =>
  select((state): BluetoothDeviceRecord | undefined => btUniqueDeviceSelector(state)[deviceId]);

export function* getPeripheralId(deviceId: string): SagaGenerator<string> {
  return (yield* getRequestPayload({ deviceId })).peripheralId;
}

interface PeripheralEvent {
  peripheral: string;
  service?: string;
  characteristic?: string;
}

/**
 * Returns the appliance that an event comes from, and the name and type of the event's value. The ID and the name are
 * empty if they aren't known.
 */
export function resolvePeripheralEvent(
  state: RootState,
  { peripheral, service, characteristic }: PeripheralEvent,
) {
  const deviceId = state.Bluetooth.peripheralToDeviceMap[peripheral] ?? '';
  const category = btUniqueDeviceSelector(state)[deviceId]?.category_id ?? '';
  const names = characteristicToAction[category]?.[shortUUID(service)];
  const update = names?.[shortUUID(characteristic)] ?? '';
  return { deviceId, update, dataType: actionToCharacteristic[category]?.[update]?.data_type };
}

/** Runs `resolvePeripheralEvent` in a saga, and adds the event's value to the result. Never throws. */
export function* getUpdatePayload({ value, ...event }: PeripheralEvent & { value?: unknown }) {
  try {
    const { deviceId, update } = yield* select(resolvePeripheralEvent, event);
    return { deviceId, update, value };
  } catch (error) {
    workerLog.error('getUpdatePayload error:', error);
    return {};
  }
}

/** Updates the appliance's Bluetooth record and the app's record. */
export function* updateBothRecords(
  deviceId: string,
  device: DeviceRecord,
  force?: boolean,
): SagaGenerator<void> {
  yield* put(bluetoothActionCreators.updateDevice({ deviceId, device, force }));
  yield* put(deviceActionCreators.updateDevice({ deviceId, device }));
}
