import type { BluetoothOperation } from '../../../src/platform/bluetooth/types.ts';
import type { Phone, PhoneWorld } from '../../control/phoneWorld.ts';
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

interface Asked {
  id: number;
  operation: BluetoothOperation;
  values: unknown[];
}

/** Gives the app in a browser the radio that a browser hasn't got. */
export function lendRadio(radio: Radio, phones: PhoneWorld) {
  const centrals = new WeakMap<Phone, Central>();

  const findCentral = (phone: Phone) => {
    const known = centrals.get(phone);
    if (known) return known;
    const central = radio.openCentral();
    centrals.set(phone, central);
    central.listen((name, value) => phone.tell('bluetoothEvent', { name, value }));
    phone.onLeave(() => radio.closeCentral(central));
    return central;
  };

  phones.on('bluetooth', (change) => radio.change(change as object));
  phones.on('bluetoothRequest', async (asked, phone) => {
    if (!phone) return;
    const { id, operation, values } = asked as Asked;
    try {
      if (!operations.includes(operation)) throw `There is no "${operation}"`;
      const run = findCentral(phone)[operation] as (...values: unknown[]) => Promise<unknown>;
      phone.tell('bluetoothAnswer', { id, value: await run(...values) });
    } catch (error) {
      phone.tell('bluetoothAnswer', { id, error: String(error) });
    }
  });
}
