import { config } from '@/base/config';
import { onPhoneEvent, sendToSimulator } from '@/platform/phoneWorld';
import type { PhoneEvents } from '@/platform/phoneWorld/types';
import type { BluetoothCentral, BluetoothEvents, BluetoothOperation } from './types';

type BluetoothResponse = PhoneEvents['bluetoothAnswer'];

const NO_RADIO = 'There is no Bluetooth here';
const pendingRequests = new Map<number, (answer: BluetoothResponse) => void>();
let lastId = 0;
let isListening = false;

function listenForResponses() {
  if (isListening) return;
  isListening = true;
  onPhoneEvent('bluetoothAnswer', (answer) => pendingRequests.get(answer.id)?.(answer));
  onPhoneEvent('lost', () => {
    for (const [id, respond] of pendingRequests) respond({ id, error: NO_RADIO });
  });
}

/** Returns a Bluetooth operation that the simulator carries out, because browsers have no suitable Bluetooth. */
const operation = <Name extends BluetoothOperation>(name: Name) =>
  ((...values: unknown[]) => {
    if (!config.PHONE_WORLD_URL) return Promise.reject(NO_RADIO);
    listenForResponses();
    lastId += 1;
    const id = lastId;
    return new Promise((resolve, reject) => {
      pendingRequests.set(id, ({ error, value }) => {
        pendingRequests.delete(id);
        if (error === undefined) resolve(value);
        else reject(error);
      });
      sendToSimulator('bluetoothRequest', { id, operation: name, values });
    });
  }) as BluetoothCentral[Name];

const eventOf =
  <Name extends keyof BluetoothEvents>(name: Name) =>
  (listener: (event: BluetoothEvents[Name]) => void) =>
    onPhoneEvent('bluetoothEvent', (event) => {
      if (event.name === name) listener(event.value as BluetoothEvents[Name]);
    });

export const bluetooth: BluetoothCentral = {
  start: operation('start'),
  checkState: operation('checkState'),
  enable: operation('enable'),
  scan: operation('scan'),
  stopScan: operation('stopScan'),
  isConnected: operation('isConnected'),
  getBondedIds: operation('getBondedIds'),
  createBond: operation('createBond'),
  removeBond: operation('removeBond'),
  connect: operation('connect'),
  disconnect: operation('disconnect'),
  requestMTU: operation('requestMTU'),
  retrieveServices: operation('retrieveServices'),
  read: operation('read'),
  write: operation('write'),
  startNotification: operation('startNotification'),
  stopNotification: operation('stopNotification'),
  onAdapterState: eventOf('onAdapterState'),
  onScanStop: eventOf('onScanStop'),
  onDiscover: eventOf('onDiscover'),
  onValue: eventOf('onValue'),
  onDisconnect: eventOf('onDisconnect'),
};
