import type { BluetoothCentral, CharacteristicAddress } from '../../../src/platform/bluetooth/types.ts';

/*
 * The native side of the phones' Bluetooth library, as far as the app uses it, on a radio of this kitchen. What it does on
 * Android and on iPhones was read in the library's own code: whom it never answers, what its errors look like, and in which
 * order it tells things.
 */

type Answer = (...values: unknown[]) => void;
type NativeMethod = (...values: never[]) => void;
type NativeManager = Record<string, NativeMethod>;

interface ScanOptions {
  serviceUUIDs: string[];
  seconds: number;
  allowDuplicates: boolean;
  scanMode: 0 | 1 | 2;
  exactAdvertisingName?: string[];
}

/** Everything comes as a task of its own, in order. */
const tell = (listener: Answer, ...values: unknown[]) => void setImmediate(listener, ...values);

const EVENTS = [
  'onDidUpdateState',
  'onStopScan',
  'onDiscoverPeripheral',
  'onConnectPeripheral',
  'onDisconnectPeripheral',
  'onDidUpdateValueForCharacteristic',
  'onDidUpdateNotificationStateFor',
] as const;
type Event = (typeof EVENTS)[number];

/** What is the same on both. `nameOf` gives the phone's own name for a peripheral. */
function createBase(central: BluetoothCentral, nameOf: (id: string) => string) {
  const listeners = new Map<Event, Set<Answer>>(EVENTS.map((event) => [event, new Set()]));
  const emit = (event: Event, value: object) => {
    for (const listener of listeners.get(event) ?? []) tell(listener, value);
  };
  const listen = (event: Event) => (listener: Answer) => {
    listeners.get(event)?.add(listener);
    return { remove: () => void listeners.get(event)?.delete(listener) };
  };
  central.onDiscover(({ id, advertising = {}, ...found }) => {
    const { localName, manufacturerData = {} } = advertising;
    const data = Object.entries(manufacturerData).map(([company, bytes]) => [
      company,
      { CDVType: 'ArrayBuffer', bytes },
    ]);
    emit('onDiscoverPeripheral', {
      ...found,
      id: nameOf(id),
      advertising: { localName, manufacturerData: Object.fromEntries(data), isConnectable: true },
    });
  });
  central.onValue((value) =>
    emit('onDidUpdateValueForCharacteristic', { ...value, peripheral: nameOf(value.peripheral) }),
  );
  const scan = ({ serviceUUIDs, exactAdvertisingName, ...options }: ScanOptions) =>
    central.scan({ ...options, services: serviceUUIDs, exactName: exactAdvertisingName?.[0] });
  return { emit, scan, events: Object.fromEntries(EVENTS.map((event) => [event, listen(event)])) };
}

const addressOf = (peripheralId: string, serviceUUID: string, characteristicUUID: string) =>
  ({ peripheralId, serviceUUID, characteristicUUID }) satisfies CharacteristicAddress;

/** The operations of one connection, one after the other. One that is never answered holds up all behind it. */
interface AndroidLink {
  last: Promise<unknown>;
  ended: Promise<never>;
  end(reason: string): void;
}

function createAndroidManager(central: BluetoothCentral): NativeManager {
  const { emit, scan, events } = createBase(central, (id) => id);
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
    // First those hear of it who still wait for an answer.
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
    getConnectedPeripherals: (_services: string[], answer: Answer) =>
      tell(
        answer,
        null,
        [...links.keys()].map((id) => ({ id })),
      ),
    async getBondedPeripherals(answer: Answer) {
      const ids = await central.getBondedIds();
      tell(
        answer,
        null,
        ids.map((id) => ({ id })),
      );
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
            let end = (_reason: string) => {};
            const ended = new Promise<never>((_, reject) => {
              end = reject;
            });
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

/** An iPhone makes up names for peripherals. */
const inventName = (id: string) => `6a1f0c52-0000-4000-8000-${id.replaceAll(':', '').toLowerCase()}`;
const readName = (name: string) => (name.slice(-12).match(/../g) ?? []).join(':').toUpperCase();

/** Android's reason for the end of a connection. */
const FORGOTTEN = 137;
const SERVICES_MS = 300;
const DISCONNECT_MS = 1000;
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

function createIPhoneManager(central: BluetoothCentral): NativeManager {
  const { emit, scan, events } = createBase(central, inventName);
  const states = new Map<string, 'connecting' | 'connected' | 'disconnecting'>();
  /** Who waits for a connection or for an operation, by the peripheral's name. */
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
    getConnectedPeripherals: (_services: string[], answer: Answer) =>
      tell(
        answer,
        null,
        [...states].flatMap(([id, link]) => (link === 'connected' ? { id } : [])),
      ),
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

export const createNativeManager = { android: createAndroidManager, ios: createIPhoneManager };
