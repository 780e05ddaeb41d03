/*
 * Plays the phone's end of a Bluetooth link in tests. `link` has to run first, then
 * `createTestPhone` registers one value listener that decodes what this appliance sends and
 * collects it in `received`. The returned functions address characteristics by update name and
 * share that array. `command` depends on it too: it writes a frame, then looks there for the
 * answer, so the service's response update must be listened to beforehand.
 */
import { vi } from 'vitest';
import { TV12NameToAttribute } from '@/base/catalogue/hubAttributes';
import { type CommandService, commandServiceMap, TV12CommandRequest } from '@/base/catalogue/hubCommands';
import { actionToCharacteristic, characteristicToAction } from '@/base/catalogue/profiles';
import {
  convertFromHex,
  convertToHex,
  processBtSendData,
} from '@/devices/protocol/codecs/characteristicValues';
import type { CommandResponse } from '@/devices/protocol/codecs/frames';
import { shortUUID } from '@/devices/protocol/codecs/uuids';
import type { BluetoothCentral } from '@/platform/bluetooth/types';

/**
 * Shared by the phones of a test file, so that two of them don't reuse an id. The first command
 * gets 100000001.
 */
let lastRequestId = 100_000_000;

/**
 * Returns functions that communicate with an appliance over Bluetooth. They use the app's own tables and encodings, but
 * not its sagas.
 */
export function createTestPhone(bluetooth: BluetoothCentral, peripheralId: string, category: string) {
  const received: { update: string; value: unknown }[] = [];
  const specOf = (update: string) => {
    const spec = actionToCharacteristic[category]?.[update];
    if (!spec) throw new Error(`The app has no update "${update}"`);
    return spec;
  };
  const addressOf = (update: string) => {
    const { service_uuid, characteristic_uuid } = specOf(update);
    return { peripheralId, serviceUUID: service_uuid, characteristicUUID: characteristic_uuid };
  };
  const stop = bluetooth.onValue(({ peripheral, service, characteristic, value }) => {
    if (peripheral !== peripheralId) return;
    // A characteristic missing from the table becomes an empty name, for which `specOf` throws, so
    // an unexpected value causes an error instead of being recorded.
    const update = characteristicToAction[category]?.[shortUUID(service)]?.[shortUUID(characteristic)] ?? '';
    received.push({ update, value: convertFromHex(value, specOf(update).data_type) });
  });

  return {
    stop,
    addressOf,
    /** All values received for an update, the latest last. */
    getReceived: (update: string) =>
      received.filter((entry) => entry.update === update).map(({ value }) => value),
    listen: (update: string) => bluetooth.startNotification(addressOf(update)),
    read: async (update: string) =>
      convertFromHex(await bluetooth.read(addressOf(update)), specOf(update).data_type),
    write: (update: string, value: unknown) => {
      const data = processBtSendData(update, value);
      return bluetooth.write(addressOf(update), convertToHex({ data, type: specOf(update).data_type }));
    },
    async command(service: CommandService, name: string, value: object = {}) {
      const { commandRequest, commandResponse } = commandServiceMap[service];
      const commands: Record<string, { command_id: number }> = TV12CommandRequest[commandRequest];
      lastRequestId += 1;
      // Keeps its own copy, because another command may raise the counter while this one waits.
      const requestId = lastRequestId;
      const frame = convertToHex({
        data: [value],
        type: specOf(commandRequest).data_type,
        commandType: commands[name],
        nameToAttribute: TV12NameToAttribute,
        requestId,
      });
      await bluetooth.write(addressOf(commandRequest), frame);
      // Polls until `find` returns an answer, and rejects when the time of `waitUntil` runs out.
      // An answer that arrives before the write resolves isn't missed, as the listener has already
      // stored it.
      return vi.waitUntil(() =>
        received
          .filter(({ update }) => update === commandResponse)
          .map((entry) => entry.value as CommandResponse)
          .find((answer) => answer.requestId === requestId),
      );
    },
  };
}

/** Connects like the app: pairing, connection, packet size, services. */
export async function link(bluetooth: BluetoothCentral, peripheralId: string) {
  await bluetooth.createBond(peripheralId);
  await bluetooth.connect(peripheralId);
  await bluetooth.requestMTU(peripheralId, 512);
  await bluetooth.retrieveServices(peripheralId);
}
