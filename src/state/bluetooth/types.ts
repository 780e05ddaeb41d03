import type { ApplianceRequestState } from '@/state/access/applianceRequestState';
import type { TriggeredNotification } from '@/state/device/cookReports';
import type { DeviceRecord, Flag } from '@/state/device/types';

/** What a probe advertises: either its address or a reading, in °F. */
export interface AdvertisedProbe {
  address?: string;
  battery_level?: number;
  soc_temp?: number;
  internal_temp?: number;
  ambient_temp?: number;
  tip1_temp?: number;
  tip2_temp?: number;
  tip3_temp?: number;
  tip4_temp?: number;
  cnt?: number;
}

/** A decoded advertisement. It has either an appliance's fields or only `probeInfo`. */
export interface AdvertisingData {
  company_name?: string;
  device_id?: string;
  category_id?: string;
  device_type?: string;
  model_number?: string;
  has_display?: boolean;
  flags?: string;
  registered?: number;
  onboarding?: number;
  pairing_disabled?: number;
  is_defer_wifi_onboard?: boolean;
  rssiLevel?: 'HIGH' | 'MEDIUM' | 'LOW';
  probeInfo?: AdvertisedProbe;
}

/** A peripheral as the phone reports it. The signal strength is left out, because it changes with every report. */
export interface DiscoveredPeripheral {
  id: string;
  name?: string;
  advertisingData?: AdvertisingData;
  [field: string]: unknown;
}

export type BleOperation =
  'retrieveServices' | 'read' | 'write' | 'writeCommand' | 'startNotification' | 'stopNotification';

/** A Bluetooth operation for an appliance. Each peripheral has a queue and handles one operation at a time. */
export interface BleRequest {
  request: BleOperation;
  deviceId?: string;
  /** Name of the characteristic, as the profile of the appliance's category defines it. */
  update?: string;
  requestId?: BleRequestId;
  value?: unknown;
  /** Only for `writeCommand`. */
  command?: string;
  /** When to drop the request if it is still waiting, in ms. */
  expiresAt?: number;
  /** Whether other requests go first, because nobody waits for the result of this one. */
  canWait?: boolean;
}

export type BleRequestId = string | number;

/** The outcome of one characteristic in a batch. `value` is the data or the error. */
export interface BleRequestResult {
  status: 'fulfilled' | 'rejected';
  update: string;
  value?: unknown;
}

export interface BleCommandResponse {
  commandId: number;
  requestId: number;
  /** Negative for a failure. */
  responseCode: number;
  data?: unknown;
}

export interface NetworkLogin {
  ssid: string;
  pwd?: string;
  /** 0 for an open network. */
  auth?: number;
}

export interface ScannedNetwork extends NetworkLogin {
  /** Signal strength at the appliance, in dBm. */
  rssi?: number;
}

/** What the phone knows about an appliance from Bluetooth. The Device slice receives the same updates. */
export interface BluetoothDeviceRecord extends DeviceRecord {
  /**
   * The peripheral that the appliance was reached through. Its `id` addresses every request. Without an `id`, the phone
   * has to scan for the appliance again.
   */
  peripheral?: DiscoveredPeripheral | { id?: undefined };
  has_display?: boolean;
  registered?: Flag;
  is_register_available?: Flag;
  /** Proves to the devices service that the appliance is nearby. */
  signature?: string;
  /**
   * The network that the appliance used before it was asked to change to another one. Empty once the change has
   * succeeded.
   */
  last_network?: string;
  saved_network?: unknown;
  /** The networks that the appliance found. Each reading replaces the whole list. */
  scanned_network?: { scanned?: ScannedNetwork[] };
}

/** An alert rule of a cook that the hub hasn't confirmed yet. */
export interface PendingAlertRule {
  deviceId: string;
  /** The command that sends the rule. Each kind of rule has its own. */
  command: string;
  sessionId: string | number;
  rule: { notification_id?: unknown; [field: string]: unknown };
}

/** An alert of a cook that the phone received from the hub. */
export interface ReceivedAlert {
  deviceId: string;
  sessionId: string;
  triggeredNotification: TriggeredNotification;
  /** When the phone received the alert, in ms. */
  heardAt?: number;
  /**
   * Whether this phone has to notify the user, because the cloud couldn't. The phone does so once the alert's text is
   * known.
   */
  isOurs?: boolean;
}

type PeripheralMap<Value> = Record<string, Value>;

/** States of the latest requests, for any appliance. Use `getApplianceRequestState` to read the state for one appliance. */
interface BluetoothRequests {
  turnOnBtState: ApplianceRequestState;
  checkIfAvailableAndConnectState: ApplianceRequestState<BluetoothDeviceRecord>;
  scanForDeviceAndConnectState: ApplianceRequestState<BluetoothDeviceRecord>;
  scanForDeviceState: ApplianceRequestState<{ peripheral: DiscoveredPeripheral }>;
  connectState: ApplianceRequestState<BluetoothDeviceRecord>;
  reconnectAndSetupState: ApplianceRequestState<true>;
  disconnectState: ApplianceRequestState;
  initializeWifiSetupState: ApplianceRequestState<true>;
  connectToWifiState: ApplianceRequestState<true>;
  registerDeviceState: ApplianceRequestState<true>;
  registerAndConnectToWifiState: ApplianceRequestState<true>;
  registerDeviceAndSubscribeState: ApplianceRequestState<true>;
  connectToCloudState: ApplianceRequestState<true>;
  fileTransferState: ApplianceRequestState<true>;
  rebootState: ApplianceRequestState<true>;
}

export interface BluetoothSliceState extends Partial<BluetoothRequests> {
  /** State of the phone's Bluetooth adapter. Connecting needs "on". */
  btState: string;
  isScanProbe: boolean;
  isScanDevice: boolean;
  /** Peripherals that the set-up screens list: all that the last scan found, and new ones from the current scan. */
  peripherals: PeripheralMap<DiscoveredPeripheral>;
  /** Peripherals found by the current scan so far. */
  scannedPeripherals: PeripheralMap<DiscoveredPeripheral>;
  /** Keyed by device id. */
  uniqueDevices: Record<string, BluetoothDeviceRecord>;
  peripheralToDeviceMap: PeripheralMap<string>;
  peripheralToProbeAddressMap: PeripheralMap<string>;
  defaultMtuDevices: string[];
  /** Ids of the appliances that are being reconnected. An id is listed once for each running attempt. */
  reconnectDeviceIds: string[];
  /** Unconfirmed alert rules, in the order in which to send them. */
  owedRules: Record<string, PendingAlertRule>;
  /**
   * Alerts that the user may not have been notified of yet. Either their text isn't known, or the cloud may still
   * notify the user.
   */
  untoldAlerts: ReceivedAlert[];
}
