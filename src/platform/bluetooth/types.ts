/** "off" is acted on; phones also have names for states in between and for phones without Bluetooth. */
export type AdapterState = 'on' | 'off' | (string & {});

/** A peripheral as the phone's Bluetooth reports it. */
export interface AdvertisingPeripheral {
  /** The phone's own name for it: an address on Android, something made up on an iPhone. */
  id: string;
  name?: string;
  /** dBm. */
  rssi?: number;
  advertising?: {
    localName?: string;
    /** By company id, four lower-case hexadecimal digits. */
    manufacturerData?: Readonly<Record<string, readonly number[] | undefined>>;
  };
}

export interface ScanOptions {
  /** Only peripherals that advertise one of these services; all when empty. */
  services: readonly string[];
  /** The scan stops by itself after them; 0 for never. */
  seconds: number;
  /** Whether a peripheral is reported with every advertisement, not only with its first. */
  allowDuplicates: boolean;
  /** Android's: 0 saves power, 2 hears the most. */
  scanMode: 0 | 1 | 2;
  /** Only peripherals that advertise exactly this name. */
  exactName?: string;
}

/** UUIDs in the short or the long form, in any case. */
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
  /** Android's reason; iPhones give none. */
  status?: number;
}

/** What the radio reports by itself. */
export interface BluetoothEvents {
  onAdapterState: AdapterState;
  /** By itself or by `stopScan`, not when another scan takes its place. */
  onScanStop: undefined;
  onDiscover: AdvertisingPeripheral;
  onValue: CharacteristicValue;
  /** Wanted or not. */
  onDisconnect: Disconnection;
}

type Listeners = { [Name in keyof BluetoothEvents]: Listen<BluetoothEvents[Name]> };
type Listen<Event> = (listener: (event: Event) => void) => () => void;

/**
 * The phone as a Bluetooth LE central. Whatever fails rejects with a text, the platform's own. Nothing here waits in a
 * queue or has a time limit: a peripheral takes one operation at a time, and a person may leave a pairing question
 * open. Each `on…` answers how to stop listening.
 */
export interface BluetoothCentral extends Listeners {
  /** Once, before all else. Shows no alert of the system when Bluetooth is off. */
  start(): Promise<void>;
  /** The answer comes to `onAdapterState`, also when nothing has changed. */
  checkState(): Promise<void>;
  /** Asks the person to switch Bluetooth on. Fails when they refuse, and on iPhones, where no app may ask. */
  enable(): Promise<void>;

  /** Answers when the scan has begun; a running one ends first. */
  scan(options: ScanOptions): Promise<void>;
  stopScan(): Promise<void>;

  isConnected(peripheralId: string): Promise<boolean>;
  /** Peripheral ids. This and the next two fail on iPhones, which bond by themselves and keep it to themselves. */
  getBondedIds(): Promise<string[]>;
  createBond(peripheralId: string): Promise<void>;
  removeBond(peripheralId: string): Promise<void>;
  /**
   * Its failure says "connection error" when the radio lost the peripheral, and "removed pairing" when an iPhone still
   * knows a peripheral that has forgotten it.
   */
  connect(peripheralId: string): Promise<void>;
  disconnect(peripheralId: string): Promise<void>;

  /** Answers the size agreed on, of which 3 bytes are the protocol's. iPhones agree on it by themselves. */
  requestMTU(peripheralId: string, mtu: number): Promise<number>;
  /** The services' UUIDs. Characteristics can be used only after this. */
  retrieveServices(peripheralId: string): Promise<string[]>;
  read(address: CharacteristicAddress): Promise<number[]>;
  /** One value is one write, which the peripheral confirms. */
  write(address: CharacteristicAddress, value: readonly number[]): Promise<void>;
  /** From now on its values come to `onValue`. */
  startNotification(address: CharacteristicAddress): Promise<void>;
  stopNotification(address: CharacteristicAddress): Promise<void>;
}

export type BluetoothOperation = Exclude<keyof BluetoothCentral, keyof BluetoothEvents>;
