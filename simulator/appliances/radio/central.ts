import type {
  AdapterState,
  AdvertisingPeripheral,
  BluetoothCentral,
  BluetoothEvents,
  CharacteristicAddress,
  ScanOptions,
} from '../../../src/platform/bluetooth/types.ts';
import type { PhoneEvents } from '../../../src/platform/phoneWorld/types.ts';
import { CommandFailure } from '../appliance.ts';
import { GattRefusal } from './gatt.ts';
import type { Peripheral } from './peripheral.ts';

/** Why connections end, by Android's numbers. */
const disconnections = { asked: 0, timeout: 8, byPeripheral: 19, notFound: 133, forgotten: 137 };

/** Until Bluetooth that was switched on can be used. */
const TURNING_ON_SEC = 2;
const CONNECTING_SEC = 30;
const PAIRING_SEC = 30;

interface Link {
  peripheral: Peripheral;
  hasServices: boolean;
  silentSec: number;
  /** Only ever fails, when the connection ends. */
  ended: Promise<never>;
  end(): void;
}

/** An appliance that has started anew since then knows nothing of the link any more. */
const isAnswering = ({ peripheral }: Link) => peripheral.isHeard && !peripheral.hasForgotten;

/** Android is deaf to a scan when the last five all began within half a minute, and says nothing of it. */
const SCANS = { most: 5, withinSec: 30 };

interface Scan extends ScanOptions {
  isDeaf: boolean;
  leftSec: number;
  found: Set<string>;
}

/** What a phone finds around it. */
export interface Air {
  readonly phone: Required<PhoneEvents['bluetooth']>;
  readonly bonds: Set<string>;
  enable(): void;
  find(id: string): Peripheral | undefined;
  listenToAir(): AdvertisingPeripheral[];
  until(condition: () => boolean, seconds?: number): Promise<boolean>;
  look(): void;
}

/** What fails, fails with a text, as on phones. */
const fail = (text: string): Promise<never> => Promise.reject(text);

/** One phone's Bluetooth, in the kitchen's air. */
export class Central implements BluetoothCentral {
  readonly #radio: Air;
  readonly #links = new Map<string, Link>();
  readonly #connecting = new Set<string>();
  readonly #listeners = new Set<(name: keyof BluetoothEvents, value: unknown) => void>();
  #scan?: Scan;
  /** How long ago each of the latest scans began. */
  #scanAges: number[] = [];
  #turningOnSec = 0;

  constructor(radio: Air) {
    this.#radio = radio;
  }

  start = async () => {};
  checkState = async () => this.#tell('onAdapterState', this.#state);
  enable = async () => this.#radio.enable();

  scan = async (options: ScanOptions) => {
    if (!this.#isOn) return fail(`Bluetooth is ${this.#state}`);
    const isDeaf = this.#scanAges.length >= SCANS.most;
    if (!isDeaf) this.#scanAges.push(0);
    const leftSec = options.seconds || Number.POSITIVE_INFINITY;
    this.#scan = { ...options, leftSec, found: new Set(), isDeaf };
    this.#report();
  };
  stopScan = async () => this.#endScan();

  isConnected = async (id: string) => this.#links.has(id);
  getBondedIds = async () => [...this.#radio.bonds];

  createBond = async (id: string) => {
    const peripheral = this.#radio.find(id);
    if (!peripheral) return fail('Invalid peripheral uuid');
    if (this.#radio.bonds.has(id)) return;
    const isThere = await this.#radio.until(() => this.#isOn && peripheral.isHeard, CONNECTING_SEC);
    if (!isThere) return fail('Bond request has been denied');
    await this.#pair(peripheral);
  };

  removeBond = async (id: string) => {
    this.#radio.bonds.delete(id);
  };

  connect = async (id: string) => {
    if (this.#links.has(id)) return;
    const peripheral = this.#radio.find(id);
    if (!peripheral) return fail('Invalid peripheral uuid');
    this.#connecting.add(id);
    const isWanted = () => this.#connecting.has(id);
    const isDecided = () => !isWanted() || (this.#isOn && peripheral.isConnectable);
    const isInTime = await this.#radio.until(isDecided, CONNECTING_SEC);
    if (!isWanted()) return fail('Disconnect called before the command completed');
    this.#connecting.delete(id);
    if (!isInTime) {
      this.#tell('onDisconnect', { peripheral: id, status: disconnections.notFound });
      return fail('Connection error: Device disconnected');
    }
    const { promise, reject } = Promise.withResolvers<never>();
    promise.catch(() => {});
    const end = () => reject('Device disconnected');
    this.#links.set(id, { peripheral, hasServices: false, silentSec: 0, ended: promise, end });
    peripheral.open((service, characteristic, value) =>
      this.#tell('onValue', { peripheral: id, service, characteristic, value }),
    );
  };

  disconnect = async (id: string) => {
    if (this.#connecting.delete(id)) this.#radio.look();
    this.drop(id, disconnections.asked);
  };

  requestMTU = (id: string, mtu: number) =>
    this.#operate(id, 'requesting MTU', ({ peripheral }) => peripheral.agreeOnPacket(mtu));

  retrieveServices = (id: string) =>
    this.#operate(id, 'retrieving services', (link) => {
      link.hasServices = true;
      return link.peripheral.services;
    });

  read = (address: CharacteristicAddress) =>
    this.#use(address, 'reading', (peripheral, service, uuid) => peripheral.read(service, uuid));

  write = (address: CharacteristicAddress, value: readonly number[]) =>
    this.#use(address, 'writing', (peripheral, service, uuid) => peripheral.write(service, uuid, value));

  startNotification = (address: CharacteristicAddress) =>
    this.#use(address, 'writing descriptor of', (peripheral, ...where) => peripheral.want(...where, true));

  stopNotification = (address: CharacteristicAddress) =>
    this.#use(address, 'writing descriptor of', (peripheral, ...where) => peripheral.want(...where, false));

  onAdapterState = this.#listenFor('onAdapterState');
  onScanStop = this.#listenFor('onScanStop');
  onDiscover = this.#listenFor('onDiscover');
  onValue = this.#listenFor('onValue');
  onDisconnect = this.#listenFor('onDisconnect');

  /** Hears all that happens, by the names of the listeners for it. */
  listen(listener: (name: keyof BluetoothEvents, value: unknown) => void): () => void {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  }

  /** Ends a connection, as the radio does it, for a reason. */
  drop(id: string, status: number) {
    const link = this.#links.get(id);
    if (!link) return;
    this.#links.delete(id);
    link.peripheral.close();
    link.end();
    this.#tell('onDisconnect', { peripheral: id, status });
    // Another phone may be waiting for it.
    this.#radio.look();
  }

  /** Somebody has switched the phone's Bluetooth on or off. */
  turn() {
    if (this.#radio.phone.adapter === 'on') {
      this.#turningOnSec = TURNING_ON_SEC;
      this.#tell('onAdapterState', this.#state);
      return;
    }
    this.#turningOnSec = 0;
    this.#tell('onAdapterState', 'turning_off');
    this.close();
    this.#tell('onAdapterState', this.#state);
  }

  /** The phone is gone, or its Bluetooth is. */
  close() {
    // Phones don't tell of this end.
    this.#scan = undefined;
    this.#connecting.clear();
    this.#radio.look();
    for (const id of [...this.#links.keys()]) this.drop(id, disconnections.asked);
  }

  pass(seconds: number) {
    if (this.#turningOnSec > 0) {
      this.#turningOnSec -= seconds;
      if (this.#isOn) this.#tell('onAdapterState', this.#state);
    }
    for (const [id, link] of [...this.#links]) {
      link.silentSec = isAnswering(link) ? 0 : link.silentSec + seconds;
      if (link.silentSec >= this.#radio.phone.silenceSec) this.drop(id, disconnections.timeout);
    }
    this.#scanAges = this.#scanAges.map((age) => age + seconds).filter((age) => age < SCANS.withinSec);
    if (!this.#scan) return;
    this.#report();
    this.#scan.leftSec -= seconds;
    if (this.#scan.leftSec <= 0) this.#endScan();
  }

  get #state(): AdapterState {
    return this.#turningOnSec > 0 ? 'turning_on' : this.#radio.phone.adapter;
  }

  get #isOn() {
    return this.#state === 'on';
  }

  #tell<Name extends keyof BluetoothEvents>(name: Name, value: BluetoothEvents[Name]) {
    for (const listener of [...this.#listeners]) listener(name, value);
  }

  #listenFor<Name extends keyof BluetoothEvents>(name: Name) {
    return (listener: (value: BluetoothEvents[Name]) => void) =>
      this.listen((told, value) => {
        if (told === name) listener(value as BluetoothEvents[Name]);
      });
  }

  #endScan() {
    if (!this.#scan) return;
    this.#scan = undefined;
    this.#tell('onScanStop', undefined);
  }

  #report() {
    for (const advertisement of this.#radio.listenToAir()) {
      if (this.#isWanted(advertisement)) this.#tell('onDiscover', advertisement);
    }
  }

  #isWanted({ id, name }: AdvertisingPeripheral): boolean {
    if (!this.#scan || this.#scan.isDeaf) return false;
    const { services, exactName, allowDuplicates, found } = this.#scan;
    // Nobody here advertises services.
    const isSought = services.length === 0 && (exactName === undefined || exactName === name);
    const isNew = !found.has(id);
    found.add(id);
    return isSought && (allowDuplicates || isNew);
  }

  /**
   * Asks the person whether the two may know each other. Android tells of a no to a bond at once. A write that needed one
   * hears of it only when its time is over.
   */
  async #pair(peripheral: Peripheral, isForWrite = false) {
    const unsettled = isForWrite ? ['unanswered', 'refused'] : ['unanswered'];
    const isOpen = () =>
      unsettled.includes(this.#radio.phone.pairing) && !peripheral.appliance.situation.refusesPairing;
    await this.#radio.until(() => !isOpen(), PAIRING_SEC);
    const isAllowed =
      this.#radio.phone.pairing === 'accepted' && !peripheral.appliance.situation.refusesPairing;
    if (!isAllowed) return fail('Bond request has been denied');
    this.#radio.bonds.add(peripheral.id);
    peripheral.isBonded = true;
  }

  /** A silent peripheral keeps everybody waiting until it is heard again or the connection is over. */
  #operate<Value>(id: string, what: string, run: (link: Link) => Value | Promise<Value>): Promise<Value> {
    const link = this.#links.get(id);
    if (!link) return fail('Device is not connected');
    const operation = this.#radio
      .until(() => isAnswering(link) || this.#links.get(id) !== link)
      .then(() => (this.#links.get(id) === link ? run(link) : link.ended))
      .catch((error: unknown) => {
        if (error instanceof GattRefusal) return fail(`Error ${what} status=${error.status}`);
        if (error instanceof CommandFailure) return fail(`Error ${what} status=128`);
        throw error;
      });
    return Promise.race([link.ended, operation]);
  }

  #use<Value>(
    { peripheralId, serviceUUID, characteristicUUID }: CharacteristicAddress,
    verb: string,
    run: (peripheral: Peripheral, service: string, characteristic: string) => Value,
  ): Promise<Value> {
    return this.#operate(peripheralId, `${verb} ${characteristicUUID}`, async (link) => {
      const { peripheral, hasServices } = link;
      if (!hasServices || !peripheral.has(serviceUUID, characteristicUUID)) {
        return fail(`Characteristic ${characteristicUUID} not found`);
      }
      if (peripheral.needsPairing(serviceUUID)) await this.#secure(peripheral);
      // The person may have taken longer than the connection lasted.
      if (this.#links.get(peripheralId) !== link) return link.ended;
      return run(peripheral, serviceUUID, characteristicUUID);
    });
  }

  async #secure(peripheral: Peripheral) {
    if (!this.#radio.bonds.has(peripheral.id)) await this.#pair(peripheral, true);
    else if (!peripheral.isBonded) {
      // The phone has a key that the appliance has thrown away.
      this.drop(peripheral.id, disconnections.forgotten);
      return fail('Device disconnected');
    }
  }
}
