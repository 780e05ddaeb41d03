/*
 * Imitates the Android side of the native Bluetooth library on top of a promise-based central.
 * Methods take a callback and answer in a later task, with the error first where a result can
 * follow. Operations on a connected appliance go through `operate`, which runs them one after
 * another in the queue of their link. A link is created in `connect` and ended by a disconnect
 * from either side, which also releases the operation that is still waiting.
 */
import type { BluetoothCentral } from '../../../../src/platform/bluetooth/types.ts';
import {
  type Callback,
  callLater,
  characteristicAddressOf,
  forwardBluetoothEvents,
  type NativeManager,
  type ScanOptions,
} from './bluetoothEvents.ts';

/** A connection with its queue of operations. An operation that is never answered blocks all that follow. */
interface AndroidLink {
  last: Promise<unknown>;
  /**
   * Never resolves. It rejects with the reason once `end` is called, and the first reason stays.
   */
  ended: Promise<never>;
  end(reason: string): void;
}

export function createAndroidManager(central: BluetoothCentral): NativeManager {
  const { emit, scan, events } = forwardBluetoothEvents(central, (id) => id);
  const links = new Map<string, AndroidLink>();
  let state = '';
  let isBonding = false;
  central.onAdapterState((newState) => {
    state = newState;
    emit('onDidUpdateState', { state });
  });
  central.onScanStop(() => emit('onStopScan', { status: 10 }));
  central.onDisconnect((drop) => {
    // End the link before deleting it, so that the running operation fails with this reason
    // instead of waiting forever.
    links.get(drop.peripheral)?.end('Device disconnected');
    links.delete(drop.peripheral);
    // Send this event only after the callers that are still waiting have received their errors.
    setImmediate(emit, 'onDisconnectPeripheral', drop);
  });

  function operate(id: string, answer: Callback, run: () => Promise<unknown>) {
    const link = links.get(id);
    if (!link) {
      callLater(answer, 'Peripheral not connected', null);
      return;
    }
    // Becomes true when the connection ends. Racing it against `undefined` below checks this
    // without waiting.
    const isOver = link.ended.then(undefined, () => true);
    // Each operation starts after the one before has settled. Failures are turned into answers
    // inside, so one failed operation doesn't break the chain for the next.
    link.last = link.last.then(async () => {
      // Don't answer queued operations if the connection has ended. The real library doesn't either.
      if (await Promise.race([isOver, undefined])) return;
      // Don't answer a write if it needs a pairing and the user refuses. The real library doesn't either.
      const running = run().catch((error) => (/denied/.test(error) ? link.ended : Promise.reject(error)));
      // After a refused pairing, `running` follows `ended`. The queue then stands still until the
      // connection ends, and the caller gets that reason.
      await Promise.race([running, link.ended]).then(
        (value) => callLater(answer, null, value),
        (error) => callLater(answer, error, null),
      );
    });
  }

  return {
    ...events,
    start: (_options: object, answer: Callback) => callLater(answer),
    async checkState(answer: Callback) {
      // The answer is the state from the last adapter event, so the check has to finish first.
      await central.checkState();
      callLater(answer, state);
    },
    enableBluetooth: (answer: Callback) =>
      central.enable().then(
        () => callLater(answer),
        () => callLater(answer, 'User refused to enable'),
      ),
    scan(options: ScanOptions, answer: Callback) {
      // The caller gets no answer at all while Bluetooth is off.
      if (state !== 'on') return;
      scan(options).then(
        () => callLater(answer),
        (error) => callLater(answer, `Failed to start scan: ${error}`),
      );
    },
    async stopScan(answer: Callback) {
      await central.stopScan();
      callLater(answer);
    },
    async getBondedPeripherals(answer: Callback) {
      const bonded = (await central.getBondedIds()).map((id) => ({ id }));
      callLater(answer, null, bonded);
    },
    async createBond(id: string, _pin: null, answer: Callback) {
      if (isBonding) {
        callLater(answer, 'Only allow one bond request at a time');
        return;
      }
      isBonding = true;
      // A failure becomes a plain value here, so the flag below is cleared in both cases and later
      // requests aren't locked out.
      const error = await central.createBond(id).catch((reason) => reason);
      isBonding = false;
      if (error) callLater(answer, error);
      else callLater(answer);
    },
    async removeBond(id: string, answer: Callback) {
      // Don't answer if there is no pairing to remove. The real library doesn't either.
      if (!(await central.getBondedIds()).includes(id)) return;
      await central.removeBond(id);
      callLater(answer);
    },
    connect(id: string, _options: object, answer: Callback) {
      central.connect(id).then(
        () => {
          // Connecting again to a linked appliance keeps the existing queue and emits no second
          // event, but the caller is still answered.
          if (!links.has(id)) {
            const { promise: ended, reject: end } = Promise.withResolvers<never>();
            // Node would report an unhandled rejection if the link ended while no operation was
            // listening.
            ended.catch(() => {});
            links.set(id, { last: Promise.resolve(), ended, end });
            // Emitted before the answer, so listeners hear of the connection before the caller
            // does.
            emit('onConnectPeripheral', { peripheral: id, status: 0 });
          }
          callLater(answer);
        },
        (error: string) => callLater(answer, error.replace('Connection error: ', '')),
      );
    },
    async disconnect(id: string, _force: boolean, answer: Callback) {
      // Ending the link first gives waiting operations this reason. The "Device disconnected" from
      // the event handler comes too late to replace it.
      links.get(id)?.end('Disconnect called before the command completed');
      await central.disconnect(id);
      // Delayed twice, like the disconnect event, so that the answer doesn't overtake an event
      // that was queued before it.
      setImmediate(callLater, answer);
    },
    requestMTU: (id: string, mtu: number, answer: Callback) =>
      operate(id, answer, () => central.requestMTU(id, mtu)),
    retrieveServices: (id: string, _services: string[], answer: Callback) =>
      operate(id, answer, async () => {
        const services = await central.retrieveServices(id);
        // Only the service ids are returned, each wrapped in an object.
        return { id, services: services.map((uuid) => ({ uuid })) };
      }),
    read: (id: string, service: string, uuid: string, answer: Callback) =>
      operate(id, answer, () => central.read(characteristicAddressOf(id, service, uuid))),
    // The size limit from the caller is ignored. The length check is left to the other end.
    write: (id: string, service: string, uuid: string, value: number[], _most: number, answer: Callback) =>
      operate(id, answer, () => central.write(characteristicAddressOf(id, service, uuid), value)),
    startNotification: (id: string, service: string, uuid: string, answer: Callback) =>
      operate(id, answer, () => central.startNotification(characteristicAddressOf(id, service, uuid))),
    stopNotification: (id: string, service: string, uuid: string, answer: Callback) =>
      operate(id, answer, () => central.stopNotification(characteristicAddressOf(id, service, uuid))),
  };
}
