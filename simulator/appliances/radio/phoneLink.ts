/*
 * Connects the Bluetooth calls of a simulated phone to the simulated radio. A request names an
 * operation, which runs on the central of that phone, and the result or error goes back as an
 * answer with the same id. Events of the central are forwarded separately, as they happen.
 */
import type { BluetoothOperation } from '../../../src/platform/bluetooth/types.ts';
import type { Phone, PhoneEnvironment } from '../../control/phoneEnvironment.ts';
import type { Central } from './central.ts';
import type { Radio } from './radio.ts';

const operations: readonly string[] = [
  'start',
  'checkState',
  'enable',
  'scan',
  'stopScan',
  'isConnected',
  'getBondedIds',
  'createBond',
  'removeBond',
  'connect',
  'disconnect',
  'requestMTU',
  'retrieveServices',
  'read',
  'write',
  'startNotification',
  'stopNotification',
] satisfies BluetoothOperation[];

interface BluetoothRequest {
  id: number;
  operation: BluetoothOperation;
  values: unknown[];
}

/** Provides simulated Bluetooth to the app in a browser. */
export function provideBluetooth(radio: Radio, phones: PhoneEnvironment) {
  const centrals = new WeakMap<Phone, Central>();

  // Opens a central at the first request of a phone and reuses it afterwards, so connections carry
  // over between requests. It is closed when the phone disconnects.
  const findCentral = (phone: Phone) => {
    const known = centrals.get(phone);
    if (known) return known;
    const central = radio.openCentral();
    centrals.set(phone, central);
    central.listen((name, value) => phone.sendEvent('bluetoothEvent', { name, value }));
    phone.onDisconnect(() => radio.closeCentral(central));
    return central;
  };

  phones.on('bluetooth', (change) => radio.change(change as object));
  phones.on('bluetoothRequest', async (request, phone) => {
    if (!phone) return;
    const { id, operation, values } = request as BluetoothRequest;
    try {
      // The name is used as a property key below, so only listed names may pass. The thrown text
      // reaches the phone as an error answer.
      if (!operations.includes(operation)) throw `There is no "${operation}"`;
      const run = findCentral(phone)[operation] as (...values: unknown[]) => Promise<unknown>;
      phone.sendEvent('bluetoothAnswer', { id, value: await run(...values) });
    } catch (error) {
      phone.sendEvent('bluetoothAnswer', { id, error: String(error) });
    }
  });
}
