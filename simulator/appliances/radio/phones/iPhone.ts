import type { BluetoothCentral } from '../../../../src/platform/bluetooth/types.ts';
import {
  type Callback,
  callLater,
  characteristicAddressOf,
  forwardBluetoothEvents,
  type NativeManager,
  type ScanOptions,
} from './bluetoothEvents.ts';

/** Returns the id by which an iPhone knows an appliance. iPhones don't know the Bluetooth address. */
const createPhoneId = (address: string) =>
  `6a1f0c52-0000-4000-8000-${address.replaceAll(':', '').toLowerCase()}`;
const toAddress = (phoneId: string) => (phoneId.slice(-12).match(/../g) ?? []).join(':').toUpperCase();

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
  const unpairedIds = new Set<string>();
  let state = '';
  /**
   * The last search for services. The real library mixes up the results of simultaneous searches, so only the last
   * search is answered here.
   */
  let lastSearch: object | undefined;

  function end(phoneId: string) {
    states.delete(phoneId);
    const left = waiting.get(phoneId) ?? [];
    waiting.delete(phoneId);
    for (const answer of left) callLater(answer, `Peripheral did disconnect: ${phoneId}`);
    emit('onDisconnectPeripheral', { peripheral: phoneId });
  }
  central.onAdapterState((newState) => {
    // Ignore states such as "turning on", which iPhones don't report.
    if (!['on', 'off'].includes(newState)) return;
    state = newState;
    emit('onDidUpdateState', { state });
    if (state !== 'off') return;
    // Drop pending connections without an event or an answer.
    for (const [phoneId, link] of states) {
      if (link !== 'connecting') continue;
      states.delete(phoneId);
      central.disconnect(toAddress(phoneId));
    }
  });
  central.onScanStop(() => emit('onStopScan', { status: 0 }));
  central.onDisconnect(({ peripheral, status }) => {
    const phoneId = createPhoneId(peripheral);
    if (status === PAIRING_KEY_DELETED) unpairedIds.add(phoneId);
    // Report the end only of connections that were established.
    if (['connected', 'disconnecting'].includes(states.get(phoneId) ?? '')) end(phoneId);
  });

  function wait(phoneId: string, answer: Callback) {
    const others = waiting.get(phoneId) ?? new Set();
    waiting.set(phoneId, others.add(answer));
    /** Answers the caller, unless the connection has ended before. */
    return (...values: unknown[]) => {
      if (waiting.get(phoneId)?.delete(answer)) callLater(answer, ...values);
    };
  }

  function operate(phoneId: string, answer: Callback, run: (id: string) => Promise<unknown>) {
    if (states.get(phoneId) !== 'connected') {
      callLater(answer, 'Peripheral not found or not connected');
      return;
    }
    const respond = wait(phoneId, answer);
    run(toAddress(phoneId)).then(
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
  async function connect(phoneId: string) {
    while (states.get(phoneId) === 'connecting') {
      try {
        await central.connect(toAddress(phoneId));
      } catch (error) {
        if (!/Invalid/.test(String(error))) continue;
        states.delete(phoneId);
        for (const answer of waiting.get(phoneId) ?? [])
          callLater(answer, `Could not find peripheral ${phoneId}.`, null);
        waiting.delete(phoneId);
        return;
      }
      packets.set(phoneId, await central.requestMTU(toAddress(phoneId), 512).catch(() => 23));
      // If the appliance has disconnected again, retry. If the app has cancelled the connection, the loop ends.
      if (states.get(phoneId) !== 'connecting' || !(await central.isConnected(toAddress(phoneId)))) continue;
      states.set(phoneId, 'connected');
      emit('onConnectPeripheral', { peripheral: phoneId });
      for (const answer of waiting.get(phoneId) ?? []) callLater(answer, null);
      waiting.delete(phoneId);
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
    connect(phoneId: string, _options: object, answer: Callback) {
      if (states.get(phoneId) === 'connected') {
        callLater(answer, null);
        return;
      }
      if (unpairedIds.has(phoneId)) {
        // The message is in the phone's language, here French.
        callLater(answer, {
          code: 14,
          domain: 'CBErrorDomain',
          message: 'L’appareil a supprimé le jumelage.',
        });
        return;
      }
      wait(phoneId, answer);
      if (states.has(phoneId)) return;
      states.set(phoneId, 'connecting');
      connect(phoneId);
    },
    async disconnect(phoneId: string, _force: boolean, answer: Callback) {
      callLater(answer);
      const before = states.get(phoneId);
      if (!before || before === 'disconnecting' || state !== 'on') return;
      states.set(phoneId, 'disconnecting');
      await pause(DISCONNECT_MS);
      await central.disconnect(toAddress(phoneId));
      if (states.has(phoneId)) end(phoneId);
    },
    getMaximumWriteValueLengthForWithoutResponse: (phoneId: string, answer: Callback) =>
      callLater(answer, null, (packets.get(phoneId) ?? 23) - 3),
    retrieveServices(phoneId: string, _services: string[], answer: Callback) {
      const own = {};
      lastSearch = own;
      operate(phoneId, answer, async (id) => {
        const services = await central.retrieveServices(id);
        await pause(SERVICES_MS);
        if (lastSearch !== own) await new Promise(() => {});
        return { id: phoneId, services: services.map((uuid) => ({ uuid })) };
      });
    },
    read: (phoneId: string, service: string, uuid: string, answer: Callback) =>
      operate(phoneId, answer, (id) => central.read(characteristicAddressOf(id, service, uuid))),
    write: (
      phoneId: string,
      service: string,
      uuid: string,
      value: number[],
      _most: number,
      answer: Callback,
    ) => operate(phoneId, answer, (id) => central.write(characteristicAddressOf(id, service, uuid), value)),
    startNotification: (phoneId: string, service: string, uuid: string, answer: Callback) =>
      operate(phoneId, answer, async (id) => {
        const notificationSource = { peripheral: phoneId, characteristic: uuid.toLowerCase() };
        try {
          await central.startNotification(characteristicAddressOf(id, service, uuid));
        } catch (error) {
          if (!/status=/.test(String(error))) throw error;
          // Report the refusal only in this event. The call itself succeeds.
          emit('onDidUpdateNotificationStateFor', { ...notificationSource, isNotifying: false, code: 6 });
          return undefined;
        }
        emit('onDidUpdateNotificationStateFor', { ...notificationSource, isNotifying: true });
        return undefined;
      }),
    stopNotification: (phoneId: string, service: string, uuid: string, answer: Callback) =>
      operate(phoneId, answer, (id) => central.stopNotification(characteristicAddressOf(id, service, uuid))),
  };
}
