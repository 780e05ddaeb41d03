/**
 * State of the phone's Bluetooth. Phones also report other states, for example while it is starting or if there is no
 * Bluetooth.
 */
export type AdapterState = 'on' | 'off' | (string & {});

/** A peripheral as the phone's Bluetooth reports it. */
export interface AdvertisingPeripheral {
  /** The phone's id for the peripheral: its address on Android, a generated id on an iPhone. */
  id: string;
  name?: string;
  /** Signal strength, in dBm. */
  rssi?: number;
  advertising?: {
    localName?: string;
    /** Manufacturer data, keyed by the maker's company id: four lower-case hexadecimal digits. */
    manufacturerData?: Readonly<Record<string, readonly number[] | undefined>>;
  };
}

export interface ScanOptions {
  /** Only peripherals that advertise one of these services are reported. Empty for all peripherals. */
  services: readonly string[];
  /** Duration of the scan. 0 for a scan that only `stopScan` ends. */
  seconds: number;
  /** Whether every advertisement of a peripheral is reported, not only its first. */
  allowDuplicates: boolean;
  /** Scan mode of Android. 0 saves power, 2 receives the most advertisements. iPhones ignore it. */
  scanMode: 0 | 1 | 2;
  /** Only peripherals that advertise exactly this name are reported. */
  exactName?: string;
}

/** UUIDs in the short or the long form, in upper or lower case. */
export interface CharacteristicAddress {
  peripheralId: string;
  serviceUUID: string;
  characteristicUUID: string;
}

export interface CharacteristicValue {
  peripheral: string;
  service: string;
  characteristic: string;
  value: number[];
}

export interface Disconnection {
  peripheral: string;
  /** Reason that Android gives for the disconnection. Undefined on iPhones. */
  status?: number;
}

export interface BluetoothEvents {
  onAdapterState: AdapterState;
  /** The scan has ended, by itself or through `stopScan`. Not reported if another scan replaces it. */
  onScanStop: undefined;
  onDiscover: AdvertisingPeripheral;
  onValue: CharacteristicValue;
  /** Also reported for disconnections that the app requested. */
  onDisconnect: Disconnection;
}

type Listeners = { [Name in keyof BluetoothEvents]: Listen<BluetoothEvents[Name]> };
type Listen<Event> = (listener: (event: Event) => void) => () => void;

/**
 * The phone as a Bluetooth LE central.
 * - Operations fail with the platform's error text.
 * - Operations aren't queued and have no time limit. A peripheral handles one operation at a time, and the user may
 *   leave a pairing dialog open.
 * - Each `on…` function returns a function that stops listening.
 */
export interface BluetoothCentral extends Listeners {
  /** Must be called once, before all other functions. Shows no system dialog if Bluetooth is off. */
  start(): Promise<void>;
  /** Reports the state to `onAdapterState`, even if it hasn't changed. */
  checkState(): Promise<void>;
  /** Asks the user to turn on Bluetooth. Fails if the user refuses. Always fails on iPhones, where apps can't ask. */
  enable(): Promise<void>;

  /** Resolves when the scan has started. A running scan ends first. */
  scan(options: ScanOptions): Promise<void>;
  stopScan(): Promise<void>;

  isConnected(peripheralId: string): Promise<boolean>;
  /**
   * Returns the ids of bonded peripherals. `getBondedIds`, `createBond` and `removeBond` fail on iPhones, which manage
   * bonds themselves and don't report them.
   */
  getBondedIds(): Promise<string[]>;
  createBond(peripheralId: string): Promise<void>;
  removeBond(peripheralId: string): Promise<void>;
  /**
   * Connects to a peripheral. The error contains "connection error" if the radio has lost the peripheral, and "removed
   * pairing" if the peripheral has deleted its pairing with this iPhone.
   */
  connect(peripheralId: string): Promise<void>;
  disconnect(peripheralId: string): Promise<void>;

  /**
   * Requests a maximum size of packets. Returns the agreed size in bytes, including 3 bytes for the protocol. iPhones
   * choose the size themselves.
   */
  requestMTU(peripheralId: string, mtu: number): Promise<number>;
  /** Returns the UUIDs of the services. Characteristics can only be used after this. */
  retrieveServices(peripheralId: string): Promise<string[]>;
  read(address: CharacteristicAddress): Promise<number[]>;
  /** Sends the value in a single write, which the peripheral confirms. */
  write(address: CharacteristicAddress, value: readonly number[]): Promise<void>;
  /** Reports the characteristic's values to `onValue` from now on. */
  startNotification(address: CharacteristicAddress): Promise<void>;
  stopNotification(address: CharacteristicAddress): Promise<void>;
}

export type BluetoothOperation = Exclude<keyof BluetoothCentral, keyof BluetoothEvents>;
