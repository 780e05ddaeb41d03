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
import { GattError } from './gatt.ts';
import type { Peripheral } from './peripheral.ts';

/** Android's codes for why a connection has ended. */
const disconnections = { requested: 0, timeout: 8, byPeripheral: 19, notFound: 133, forgotten: 137 };

/** Time until Bluetooth can be used after it was switched on. */
const TURNING_ON_SEC = 2;
const CONNECTING_SEC = 30;
const PAIRING_SEC = 30;

interface Link {
  peripheral: Peripheral;
  hasServices: boolean;
  silentSec: number;
  /** Rejects when the connection ends, and never resolves. */
  ended: Promise<never>;
  end(): void;
}

/** Whether the appliance responds over this connection. After a restart it no longer knows the connection. */
const isAnswering = ({ peripheral }: Link) => peripheral.isReachable && !peripheral.hasLostConnection;

/** Android's limit for scans. Any further scan finds nothing and reports no error. */
const SCANS = { most: 5, withinSec: 30 };

interface Scan extends ScanOptions {
  findsNothing: boolean;
  leftSec: number;
  found: Set<string>;
}

export interface BluetoothEnvironment {
  readonly phone: Required<PhoneEvents['bluetooth']>;
  readonly bonds: Set<string>;
  enable(): void;
  find(id: string): Peripheral | undefined;
  listAdvertisements(): AdvertisingPeripheral[];
  waitFor(condition: () => boolean, seconds?: number): Promise<boolean>;
  checkWaits(): void;
}

/** Rejects with a text instead of an error, as on phones. */
const fail = (text: string): Promise<never> => Promise.reject(text);

/** The Bluetooth adapter of a phone. */
export class Central implements BluetoothCentral {
  readonly #radio: BluetoothEnvironment;
  readonly #links = new Map<string, Link>();
  readonly #connectingIds = new Set<string>();
  readonly #listeners = new Set<(name: keyof BluetoothEvents, value: unknown) => void>();
  #scan?: Scan;
  /** Seconds since the start of each recent scan. */
  #scanAgesSec: number[] = [];
  #turningOnSec = 0;

  constructor(radio: BluetoothEnvironment) {
    this.#radio = radio;
  }

  start = async () => {};
  checkState = async () => this.#emit('onAdapterState', this.#state);
  enable = async () => this.#radio.enable();

  scan = async (options: ScanOptions) => {
    if (!this.#isOn) return fail(`Bluetooth is ${this.#state}`);
    const isDeaf = this.#scanAgesSec.length >= SCANS.most;
    if (!isDeaf) this.#scanAgesSec.push(0);
    const leftSec = options.seconds || Number.POSITIVE_INFINITY;
    this.#scan = { ...options, leftSec, found: new Set(), findsNothing: isDeaf };
    this.#reportAdvertisements();
  };
  stopScan = async () => this.#endScan();

  isConnected = async (id: string) => this.#links.has(id);
  getBondedIds = async () => [...this.#radio.bonds];

  createBond = async (id: string) => {
    const peripheral = this.#radio.find(id);
    if (!peripheral) return fail('Invalid peripheral uuid');
    if (this.#radio.bonds.has(id)) return;
    const isReached = await this.#radio.waitFor(() => this.#isOn && peripheral.isReachable, CONNECTING_SEC);
    if (!isReached) return fail('Bond request has been denied');
    await this.#requestPairing(peripheral);
  };

  removeBond = async (id: string) => {
    this.#radio.bonds.delete(id);
  };

  connect = async (id: string) => {
    if (this.#links.has(id)) return;
    const peripheral = this.#radio.find(id);
    if (!peripheral) return fail('Invalid peripheral uuid');
    this.#connectingIds.add(id);
    const isStillConnecting = () => this.#connectingIds.has(id);
    const isDecided = () => !isStillConnecting() || (this.#isOn && peripheral.isConnectable);
    const isInTime = await this.#radio.waitFor(isDecided, CONNECTING_SEC);
    if (!isStillConnecting()) return fail('Disconnect called before the command completed');
    this.#connectingIds.delete(id);
    if (!isInTime) {
      this.#emit('onDisconnect', { peripheral: id, status: disconnections.notFound });
      return fail('Connection error: Device disconnected');
    }
    const { promise, reject } = Promise.withResolvers<never>();
    promise.catch(() => {});
    const end = () => reject('Device disconnected');
    this.#links.set(id, { peripheral, hasServices: false, silentSec: 0, ended: promise, end });
    peripheral.open((service, characteristic, value) =>
      this.#emit('onValue', { peripheral: id, service, characteristic, value }),
    );
  };

  disconnect = async (id: string) => {
    if (this.#connectingIds.delete(id)) this.#radio.checkWaits();
    this.drop(id, disconnections.requested);
  };

  requestMTU = (id: string, mtu: number) =>
    this.#runOperation(id, 'requesting MTU', ({ peripheral }) => peripheral.negotiatePacketSize(mtu));

  retrieveServices = (id: string) =>
    this.#runOperation(id, 'retrieving services', (link) => {
      link.hasServices = true;
      return link.peripheral.services;
    });

  read = (address: CharacteristicAddress) =>
    this.#accessCharacteristic(address, 'reading', (peripheral, service, uuid) =>
      peripheral.read(service, uuid),
    );

  write = (address: CharacteristicAddress, value: readonly number[]) =>
    this.#accessCharacteristic(address, 'writing', (peripheral, service, uuid) =>
      peripheral.write(service, uuid, value),
    );

  startNotification = (address: CharacteristicAddress) =>
    this.#accessCharacteristic(address, 'writing descriptor of', (peripheral, ...characteristic) =>
      peripheral.setSubscribed(...characteristic, true),
    );

  stopNotification = (address: CharacteristicAddress) =>
    this.#accessCharacteristic(address, 'writing descriptor of', (peripheral, ...characteristic) =>
      peripheral.setSubscribed(...characteristic, false),
    );

  onAdapterState = this.#listenFor('onAdapterState');
  onScanStop = this.#listenFor('onScanStop');
  onDiscover = this.#listenFor('onDiscover');
  onValue = this.#listenFor('onValue');
  onDisconnect = this.#listenFor('onDisconnect');

  listen(listener: (name: keyof BluetoothEvents, value: unknown) => void): () => void {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  }

  /** Ends a connection, with Android's code for the reason. */
  drop(id: string, status: number) {
    const link = this.#links.get(id);
    if (!link) return;
    this.#links.delete(id);
    link.peripheral.close();
    link.end();
    this.#emit('onDisconnect', { peripheral: id, status });
    // Recheck what phones are waiting for: one may be waiting until this appliance is free.
    this.#radio.checkWaits();
  }

  handleAdapterChange() {
    if (this.#radio.phone.adapter === 'on') {
      this.#turningOnSec = TURNING_ON_SEC;
      this.#emit('onAdapterState', this.#state);
      return;
    }
    this.#turningOnSec = 0;
    this.#emit('onAdapterState', 'turning_off');
    this.close();
    this.#emit('onAdapterState', this.#state);
  }

  /** Ends the scan and all connections, because the phone or its Bluetooth is off. */
  close() {
    // The scan ends here without an event, as on real phones.
    this.#scan = undefined;
    this.#connectingIds.clear();
    this.#radio.checkWaits();
    for (const id of [...this.#links.keys()]) this.drop(id, disconnections.requested);
  }

  pass(seconds: number) {
    if (this.#turningOnSec > 0) {
      this.#turningOnSec -= seconds;
      if (this.#isOn) this.#emit('onAdapterState', this.#state);
    }
    for (const [id, link] of [...this.#links]) {
      link.silentSec = isAnswering(link) ? 0 : link.silentSec + seconds;
      if (link.silentSec >= this.#radio.phone.silenceSec) this.drop(id, disconnections.timeout);
    }
    this.#scanAgesSec = this.#scanAgesSec.map((age) => age + seconds).filter((age) => age < SCANS.withinSec);
    if (!this.#scan) return;
    this.#reportAdvertisements();
    this.#scan.leftSec -= seconds;
    if (this.#scan.leftSec <= 0) this.#endScan();
  }

  get #state(): AdapterState {
    return this.#turningOnSec > 0 ? 'turning_on' : this.#radio.phone.adapter;
  }

  get #isOn() {
    return this.#state === 'on';
  }

  #emit<Name extends keyof BluetoothEvents>(name: Name, value: BluetoothEvents[Name]) {
    for (const listener of [...this.#listeners]) listener(name, value);
  }

  #listenFor<Name extends keyof BluetoothEvents>(name: Name) {
    return (listener: (value: BluetoothEvents[Name]) => void) =>
      this.listen((eventName, value) => {
        if (eventName === name) listener(value as BluetoothEvents[Name]);
      });
  }

  #endScan() {
    if (!this.#scan) return;
    this.#scan = undefined;
    this.#emit('onScanStop', undefined);
  }

  #reportAdvertisements() {
    for (const advertisement of this.#radio.listAdvertisements()) {
      if (this.#isScanMatch(advertisement)) this.#emit('onDiscover', advertisement);
    }
  }

  #isScanMatch({ id, name }: AdvertisingPeripheral): boolean {
    if (!this.#scan || this.#scan.findsNothing) return false;
    const { services, exactName, allowDuplicates, found } = this.#scan;
    // Report nothing to a search for certain services, because the simulated appliances don't advertise any.
    const isMatch = services.length === 0 && (exactName === undefined || exactName === name);
    const isNew = !found.has(id);
    found.add(id);
    return isMatch && (allowDuplicates || isNew);
  }

  /**
   * Waits until the user has answered the pairing request. If the user refuses, Android reports that at once, unless
   * the pairing was only needed for a write. Then the write fails after `PAIRING_SEC`.
   */
  async #requestPairing(peripheral: Peripheral, isForWrite = false) {
    const unsettled = isForWrite ? ['unanswered', 'refused'] : ['unanswered'];
    const isOpen = () =>
      unsettled.includes(this.#radio.phone.pairing) && !peripheral.appliance.connectivity.refusesPairing;
    await this.#radio.waitFor(() => !isOpen(), PAIRING_SEC);
    const isAllowed =
      this.#radio.phone.pairing === 'accepted' && !peripheral.appliance.connectivity.refusesPairing;
    if (!isAllowed) return fail('Bond request has been denied');
    this.#radio.bonds.add(peripheral.id);
    peripheral.isBonded = true;
  }

  /**
   * Runs an operation. If the appliance is silent, the operation waits until the appliance responds or the connection
   * ends.
   */
  #runOperation<Value>(
    id: string,
    operationName: string,
    run: (link: Link) => Value | Promise<Value>,
  ): Promise<Value> {
    const link = this.#links.get(id);
    if (!link) return fail('Device is not connected');
    const operation = this.#radio
      .waitFor(() => isAnswering(link) || this.#links.get(id) !== link)
      .then(() => (this.#links.get(id) === link ? run(link) : link.ended))
      .catch((error: unknown) => {
        if (error instanceof GattError) return fail(`Error ${operationName} status=${error.status}`);
        if (error instanceof CommandFailure) return fail(`Error ${operationName} status=128`);
        throw error;
      });
    return Promise.race([link.ended, operation]);
  }

  #accessCharacteristic<Value>(
    { peripheralId, serviceUUID, characteristicUUID }: CharacteristicAddress,
    verb: string,
    run: (peripheral: Peripheral, service: string, characteristic: string) => Value,
  ): Promise<Value> {
    return this.#runOperation(peripheralId, `${verb} ${characteristicUUID}`, async (link) => {
      const { peripheral, hasServices } = link;
      if (!hasServices || !peripheral.has(serviceUUID, characteristicUUID)) {
        return fail(`Characteristic ${characteristicUUID} not found`);
      }
      if (peripheral.needsPairing(serviceUUID)) await this.#ensurePaired(peripheral);
      // Don't run the operation if the connection has ended while the user was asked to pair.
      if (this.#links.get(peripheralId) !== link) return link.ended;
      return run(peripheral, serviceUUID, characteristicUUID);
    });
  }

  async #ensurePaired(peripheral: Peripheral) {
    if (!this.#radio.bonds.has(peripheral.id)) await this.#requestPairing(peripheral, true);
    else if (!peripheral.isBonded) {
      // The appliance has deleted its pairing key, but the phone still has one. Real phones are disconnected then.
      this.drop(peripheral.id, disconnections.forgotten);
      return fail('Device disconnected');
    }
  }
}
