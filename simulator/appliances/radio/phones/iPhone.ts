import type { BluetoothCentral } from '../../../../src/platform/bluetooth/types.ts';
import { type Answer, addressOf, type NativeManager, openVoice, type ScanOptions, tell } from './voice.ts';

/** An iPhone makes up names for peripherals. */
const inventName = (id: string) => `6a1f0c52-0000-4000-8000-${id.replaceAll(':', '').toLowerCase()}`;
const readName = (name: string) => (name.slice(-12).match(/../g) ?? []).join(':').toUpperCase();

/** Android's reason for the end of a connection. */
const FORGOTTEN = 137;
const SERVICES_MS = 300;
const DISCONNECT_MS = 1000;
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

export function createIPhoneManager(central: BluetoothCentral): NativeManager {
  const { emit, scan, events } = openVoice(central, inventName);
  const states = new Map<string, 'connecting' | 'connected' | 'disconnecting'>();
  /** The callers that wait for a connection or for an operation, by the peripheral's name. */
  const waiting = new Map<string, Set<Answer>>();
  const packets = new Map<string, number>();
  /** Peripherals that have forgotten this phone. */
  const estranged = new Set<string>();
  let state = '';
  /** Whose services are looked for: the library keeps what it has found of one for another. */
  let asked: object | undefined;

  function end(name: string) {
    states.delete(name);
    const left = waiting.get(name) ?? [];
    waiting.delete(name);
    for (const answer of left) tell(answer, `Peripheral did disconnect: ${name}`);
    emit('onDisconnectPeripheral', { peripheral: name });
  }
  central.onAdapterState((told) => {
    // There are no states in between.
    if (!['on', 'off'].includes(told)) return;
    state = told;
    emit('onDidUpdateState', { state });
    if (state !== 'off') return;
    // Whom it was to connect is forgotten, and nobody hears of that.
    for (const [name, link] of states) {
      if (link !== 'connecting') continue;
      states.delete(name);
      central.disconnect(readName(name));
    }
  });
  central.onScanStop(() => emit('onStopScan', { status: 0 }));
  central.onDisconnect(({ peripheral, status }) => {
    const name = inventName(peripheral);
    if (status === FORGOTTEN) estranged.add(name);
    // A connection that isn't made yet has no end.
    if (['connected', 'disconnecting'].includes(states.get(name) ?? '')) end(name);
  });

  function wait(name: string, answer: Answer) {
    const others = waiting.get(name) ?? new Set();
    waiting.set(name, others.add(answer));
    /** Answers, unless the end of the connection was faster. */
    return (...values: unknown[]) => {
      if (waiting.get(name)?.delete(answer)) tell(answer, ...values);
    };
  }

  function operate(name: string, answer: Answer, run: (id: string) => Promise<unknown>) {
    if (states.get(name) !== 'connected') {
      tell(answer, 'Peripheral not found or not connected');
      return;
    }
    const settle = wait(name, answer);
    run(readName(name)).then(
      (value) => settle(null, value),
      (error) => {
        if (/not found/.test(error)) settle(error);
        // Its words are in the phone's language.
        else if (error !== 'Device disconnected')
          settle({ code: 5, domain: 'CBATTErrorDomain', message: 'L’authentification est insuffisante.' });
      },
    );
  }

  /** Waits for the peripheral without end. */
  async function connect(name: string) {
    while (states.get(name) === 'connecting') {
      try {
        await central.connect(readName(name));
      } catch (error) {
        if (!/Invalid/.test(String(error))) continue;
        states.delete(name);
        for (const answer of waiting.get(name) ?? [])
          tell(answer, `Could not find peripheral ${name}.`, null);
        waiting.delete(name);
        return;
      }
      packets.set(name, await central.requestMTU(readName(name), 512).catch(() => 23));
      // It may have gone again, or nobody wants it any more.
      if (states.get(name) !== 'connecting' || !(await central.isConnected(readName(name)))) continue;
      states.set(name, 'connected');
      emit('onConnectPeripheral', { peripheral: name });
      for (const answer of waiting.get(name) ?? []) tell(answer, null);
      waiting.delete(name);
    }
  }

  const refuse = (...values: unknown[]) => tell(values.at(-1) as Answer, 'Not supported');
  return {
    ...events,
    start: (_options: object, answer: Answer) => tell(answer),
    async checkState(answer: Answer) {
      await central.checkState();
      tell(answer, state);
    },
    enableBluetooth: refuse,
    getBondedPeripherals: refuse,
    createBond: refuse,
    removeBond: refuse,
    requestMTU: refuse,
    scan(options: ScanOptions, answer: Answer) {
      scan(options).catch(() => {});
      tell(answer);
    },
    async stopScan(answer: Answer) {
      await central.stopScan();
      tell(answer);
    },
    getConnectedPeripherals(_services: string[], answer: Answer) {
      const connected = [...states].flatMap(([id, link]) => (link === 'connected' ? { id } : []));
      tell(answer, null, connected);
    },
    connect(name: string, _options: object, answer: Answer) {
      if (states.get(name) === 'connected') {
        tell(answer, null);
        return;
      }
      if (estranged.has(name)) {
        // Its words are in the phone's language.
        tell(answer, { code: 14, domain: 'CBErrorDomain', message: 'L’appareil a supprimé le jumelage.' });
        return;
      }
      wait(name, answer);
      if (states.has(name)) return;
      states.set(name, 'connecting');
      connect(name);
    },
    async disconnect(name: string, _force: boolean, answer: Answer) {
      tell(answer);
      const before = states.get(name);
      if (!before || before === 'disconnecting' || state !== 'on') return;
      states.set(name, 'disconnecting');
      await pause(DISCONNECT_MS);
      await central.disconnect(readName(name));
      if (states.has(name)) end(name);
    },
    getMaximumWriteValueLengthForWithoutResponse: (name: string, answer: Answer) =>
      tell(answer, null, (packets.get(name) ?? 23) - 3),
    retrieveServices(name: string, _services: string[], answer: Answer) {
      const own = {};
      asked = own;
      operate(name, answer, async (id) => {
        const services = await central.retrieveServices(id);
        await pause(SERVICES_MS);
        if (asked !== own) await new Promise(() => {});
        return { id: name, services: services.map((uuid) => ({ uuid })) };
      });
    },
    read: (name: string, service: string, uuid: string, answer: Answer) =>
      operate(name, answer, (id) => central.read(addressOf(id, service, uuid))),
    write: (name: string, service: string, uuid: string, value: number[], _most: number, answer: Answer) =>
      operate(name, answer, (id) => central.write(addressOf(id, service, uuid), value)),
    startNotification: (name: string, service: string, uuid: string, answer: Answer) =>
      operate(name, answer, async (id) => {
        const told = { peripheral: name, characteristic: uuid.toLowerCase() };
        try {
          await central.startNotification(addressOf(id, service, uuid));
        } catch (error) {
          if (!/status=/.test(String(error))) throw error;
          // The refusal itself gets lost on its way to the app.
          emit('onDidUpdateNotificationStateFor', { ...told, isNotifying: false, code: 6 });
          return undefined;
        }
        emit('onDidUpdateNotificationStateFor', { ...told, isNotifying: true });
        return undefined;
      }),
    stopNotification: (name: string, service: string, uuid: string, answer: Answer) =>
      operate(name, answer, (id) => central.stopNotification(addressOf(id, service, uuid))),
  };
}
