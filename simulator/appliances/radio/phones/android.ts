import type { BluetoothCentral } from '../../../../src/platform/bluetooth/types.ts';
import { type Answer, addressOf, type NativeManager, openVoice, type ScanOptions, tell } from './voice.ts';

/** The operations of one connection, one after the other. One that is never answered holds up all behind it. */
interface AndroidLink {
  last: Promise<unknown>;
  ended: Promise<never>;
  end(reason: string): void;
}

export function createAndroidManager(central: BluetoothCentral): NativeManager {
  const { emit, scan, events } = openVoice(central, (id) => id);
  const links = new Map<string, AndroidLink>();
  let state = '';
  let isBonding = false;
  central.onAdapterState((told) => {
    state = told;
    emit('onDidUpdateState', { state });
  });
  central.onScanStop(() => emit('onStopScan', { status: 10 }));
  central.onDisconnect((drop) => {
    links.get(drop.peripheral)?.end('Device disconnected');
    links.delete(drop.peripheral);
    // First the callers hear of it that still wait for an answer.
    setImmediate(emit, 'onDisconnectPeripheral', drop);
  });

  function operate(id: string, answer: Answer, run: () => Promise<unknown>) {
    const link = links.get(id);
    if (!link) {
      tell(answer, 'Peripheral not connected', null);
      return;
    }
    const isOver = link.ended.then(undefined, () => true);
    link.last = link.last.then(async () => {
      // What waits in the queue when the connection ends is forgotten.
      if (await Promise.race([isOver, undefined])) return;
      // A write that needed a bond which nobody allows is never answered.
      const running = run().catch((error) => (/denied/.test(error) ? link.ended : Promise.reject(error)));
      await Promise.race([running, link.ended]).then(
        (value) => tell(answer, null, value),
        (error) => tell(answer, error, null),
      );
    });
  }

  return {
    ...events,
    start: (_options: object, answer: Answer) => tell(answer),
    async checkState(answer: Answer) {
      await central.checkState();
      tell(answer, state);
    },
    enableBluetooth: (answer: Answer) =>
      central.enable().then(
        () => tell(answer),
        () => tell(answer, 'User refused to enable'),
      ),
    scan(options: ScanOptions, answer: Answer) {
      if (state !== 'on') return;
      scan(options).then(
        () => tell(answer),
        (error) => tell(answer, `Failed to start scan: ${error}`),
      );
    },
    async stopScan(answer: Answer) {
      await central.stopScan();
      tell(answer);
    },
    async getBondedPeripherals(answer: Answer) {
      const bonded = (await central.getBondedIds()).map((id) => ({ id }));
      tell(answer, null, bonded);
    },
    async createBond(id: string, _pin: null, answer: Answer) {
      if (isBonding) {
        tell(answer, 'Only allow one bond request at a time');
        return;
      }
      isBonding = true;
      const error = await central.createBond(id).catch((reason) => reason);
      isBonding = false;
      if (error) tell(answer, error);
      else tell(answer);
    },
    async removeBond(id: string, answer: Answer) {
      // Only a bond that changes is told of.
      if (!(await central.getBondedIds()).includes(id)) return;
      await central.removeBond(id);
      tell(answer);
    },
    connect(id: string, _options: object, answer: Answer) {
      central.connect(id).then(
        () => {
          if (!links.has(id)) {
            const { promise: ended, reject: end } = Promise.withResolvers<never>();
            ended.catch(() => {});
            links.set(id, { last: Promise.resolve(), ended, end });
            emit('onConnectPeripheral', { peripheral: id, status: 0 });
          }
          tell(answer);
        },
        (error: string) => tell(answer, error.replace('Connection error: ', '')),
      );
    },
    async disconnect(id: string, _force: boolean, answer: Answer) {
      links.get(id)?.end('Disconnect called before the command completed');
      await central.disconnect(id);
      setImmediate(tell, answer);
    },
    requestMTU: (id: string, mtu: number, answer: Answer) =>
      operate(id, answer, () => central.requestMTU(id, mtu)),
    retrieveServices: (id: string, _services: string[], answer: Answer) =>
      operate(id, answer, async () => {
        const services = await central.retrieveServices(id);
        return { id, services: services.map((uuid) => ({ uuid })) };
      }),
    read: (id: string, service: string, uuid: string, answer: Answer) =>
      operate(id, answer, () => central.read(addressOf(id, service, uuid))),
    write: (id: string, service: string, uuid: string, value: number[], _most: number, answer: Answer) =>
      operate(id, answer, () => central.write(addressOf(id, service, uuid), value)),
    startNotification: (id: string, service: string, uuid: string, answer: Answer) =>
      operate(id, answer, () => central.startNotification(addressOf(id, service, uuid))),
    stopNotification: (id: string, service: string, uuid: string, answer: Answer) =>
      operate(id, answer, () => central.stopNotification(addressOf(id, service, uuid))),
  };
}
