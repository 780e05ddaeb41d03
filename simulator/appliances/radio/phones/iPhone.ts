import type { BluetoothCentral } from '../../../../src/platform/bluetooth/types.ts';
import {
  addressOf,
  type Callback,
  callLater,
  forwardBluetoothEvents,
  type NativeManager,
  type ScanOptions,
} from './bluetoothEvents.ts';

/** Returns the id by which an iPhone knows an appliance. iPhones don't know the Bluetooth address. */
const createPhoneId = (id: string) => `6a1f0c52-0000-4000-8000-${id.replaceAll(':', '').toLowerCase()}`;
const readName = (name: string) => (name.slice(-12).match(/../g) ?? []).join(':').toUpperCase();

/** Android's code for a connection that ended because the appliance has no pairing key any more. */
const PAIRING_KEY_DELETED = 137;
const SERVICES_MS = 300;
const DISCONNECT_MS = 1000;
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

export function createIPhoneManager(central: BluetoothCentral): NativeManager {
  const { emit, scan, events } = forwardBluetoothEvents(central, createPhoneId);
  const states = new Map<string, 'connecting' | 'connected' | 'disconnecting'>();
  /** Callers that wait for a connection or an operation, by appliance. */
  const waiting = new Map<string, Set<Callback>>();
  const packets = new Map<string, number>();
  /** Appliances that have deleted their pairing key for this phone. */
  const unpairedNames = new Set<string>();
  let state = '';
  /**
   * The last search for services. The real library mixes up the results of simultaneous searches, so only the last
   * search is answered here.
   */
  let lastSearch: object | undefined;

  function end(name: string) {
    states.delete(name);
    const left = waiting.get(name) ?? [];
    waiting.delete(name);
    for (const answer of left) callLater(answer, `Peripheral did disconnect: ${name}`);
    emit('onDisconnectPeripheral', { peripheral: name });
  }
  central.onAdapterState((newState) => {
    // Ignore states such as "turning on", which iPhones don't report.
    if (!['on', 'off'].includes(newState)) return;
    state = newState;
    emit('onDidUpdateState', { state });
    if (state !== 'off') return;
    // Drop pending connections without an event or an answer.
    for (const [name, link] of states) {
      if (link !== 'connecting') continue;
      states.delete(name);
      central.disconnect(readName(name));
    }
  });
  central.onScanStop(() => emit('onStopScan', { status: 0 }));
  central.onDisconnect(({ peripheral, status }) => {
    const name = createPhoneId(peripheral);
    if (status === PAIRING_KEY_DELETED) unpairedNames.add(name);
    // Report the end only of connections that were established.
    if (['connected', 'disconnecting'].includes(states.get(name) ?? '')) end(name);
  });

  function wait(name: string, answer: Callback) {
    const others = waiting.get(name) ?? new Set();
    waiting.set(name, others.add(answer));
    /** Answers the caller, unless the connection has ended before. */
    return (...values: unknown[]) => {
      if (waiting.get(name)?.delete(answer)) callLater(answer, ...values);
    };
  }

  function operate(name: string, answer: Callback, run: (id: string) => Promise<unknown>) {
    if (states.get(name) !== 'connected') {
      callLater(answer, 'Peripheral not found or not connected');
      return;
    }
    const respond = wait(name, answer);
    run(readName(name)).then(
      (value) => respond(null, value),
      (error) => {
        if (/not found/.test(error)) respond(error);
        // The message is in the phone's language, here French.
        else if (error !== 'Device disconnected')
          respond({ code: 5, domain: 'CBATTErrorDomain', message: 'L’authentification est insuffisante.' });
      },
    );
  }

  /** Waits for the appliance without a time limit. */
  async function connect(name: string) {
    while (states.get(name) === 'connecting') {
      try {
        await central.connect(readName(name));
      } catch (error) {
        if (!/Invalid/.test(String(error))) continue;
        states.delete(name);
        for (const answer of waiting.get(name) ?? [])
          callLater(answer, `Could not find peripheral ${name}.`, null);
        waiting.delete(name);
        return;
      }
      packets.set(name, await central.requestMTU(readName(name), 512).catch(() => 23));
      // If the appliance has disconnected again, try once more. If the app has cancelled the connection, the loop ends.
      if (states.get(name) !== 'connecting' || !(await central.isConnected(readName(name)))) continue;
      states.set(name, 'connected');
      emit('onConnectPeripheral', { peripheral: name });
      for (const answer of waiting.get(name) ?? []) callLater(answer, null);
      waiting.delete(name);
    }
  }

  const refuse = (...values: unknown[]) => callLater(values.at(-1) as Callback, 'Not supported');
  return {
    ...events,
    start: (_options: object, answer: Callback) => callLater(answer),
    async checkState(answer: Callback) {
      await central.checkState();
      callLater(answer, state);
    },
    enableBluetooth: refuse,
    getBondedPeripherals: refuse,
    createBond: refuse,
    removeBond: refuse,
    requestMTU: refuse,
    scan(options: ScanOptions, answer: Callback) {
      scan(options).catch(() => {});
      callLater(answer);
    },
    async stopScan(answer: Callback) {
      await central.stopScan();
      callLater(answer);
    },
    getConnectedPeripherals(_services: string[], answer: Callback) {
      const connected = [...states].flatMap(([id, link]) => (link === 'connected' ? { id } : []));
      callLater(answer, null, connected);
    },
    connect(name: string, _options: object, answer: Callback) {
      if (states.get(name) === 'connected') {
        callLater(answer, null);
        return;
      }
      if (unpairedNames.has(name)) {
        // The message is in the phone's language, here French.
        callLater(answer, {
          code: 14,
          domain: 'CBErrorDomain',
          message: 'L’appareil a supprimé le jumelage.',
        });
        return;
      }
      wait(name, answer);
      if (states.has(name)) return;
      states.set(name, 'connecting');
      connect(name);
    },
    async disconnect(name: string, _force: boolean, answer: Callback) {
      callLater(answer);
      const before = states.get(name);
      if (!before || before === 'disconnecting' || state !== 'on') return;
      states.set(name, 'disconnecting');
      await pause(DISCONNECT_MS);
      await central.disconnect(readName(name));
      if (states.has(name)) end(name);
    },
    getMaximumWriteValueLengthForWithoutResponse: (name: string, answer: Callback) =>
      callLater(answer, null, (packets.get(name) ?? 23) - 3),
    retrieveServices(name: string, _services: string[], answer: Callback) {
      const own = {};
      lastSearch = own;
      operate(name, answer, async (id) => {
        const services = await central.retrieveServices(id);
        await pause(SERVICES_MS);
        if (lastSearch !== own) await new Promise(() => {});
        return { id: name, services: services.map((uuid) => ({ uuid })) };
      });
    },
    read: (name: string, service: string, uuid: string, answer: Callback) =>
      operate(name, answer, (id) => central.read(addressOf(id, service, uuid))),
    write: (name: string, service: string, uuid: string, value: number[], _most: number, answer: Callback) =>
      operate(name, answer, (id) => central.write(addressOf(id, service, uuid), value)),
    startNotification: (name: string, service: string, uuid: string, answer: Callback) =>
      operate(name, answer, async (id) => {
        const notificationSource = { peripheral: name, characteristic: uuid.toLowerCase() };
        try {
          await central.startNotification(addressOf(id, service, uuid));
        } catch (error) {
          if (!/status=/.test(String(error))) throw error;
          // Report the refusal only in this event. The call itself succeeds.
          emit('onDidUpdateNotificationStateFor', { ...notificationSource, isNotifying: false, code: 6 });
          return undefined;
        }
        emit('onDidUpdateNotificationStateFor', { ...notificationSource, isNotifying: true });
        return undefined;
      }),
    stopNotification: (name: string, service: string, uuid: string, answer: Callback) =>
      operate(name, answer, (id) => central.stopNotification(addressOf(id, service, uuid))),
  };
}
