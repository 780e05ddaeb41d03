import type { ApplianceRequest } from '@/state/access/applianceRequest';
import type { TriggeredNotification } from '@/state/device/cookReports';
import type { DeviceRecord, Flag } from '@/state/device/types';

/** A probe's advertisement carries either its address or a reading, in °F. */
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

/** A decoded advertisement: an appliance's fields, or `probeInfo` alone. */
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

/** What the phone reports of a peripheral, without its signal strength, which changes with every report. */
export interface DiscoveredPeripheral {
  id: string;
  name?: string;
  advertisingData?: AdvertisingData;
  [field: string]: unknown;
}

export type BleOperation =
  'retrieveServices' | 'read' | 'write' | 'writeCommand' | 'startNotification' | 'stopNotification';

/** One operation for the serial queue of an appliance's peripheral. */
export interface BleRequest {
  request: BleOperation;
  deviceId?: string;
  /** The characteristic's name in the category's map. */
  update?: string;
  requestId?: BleRequestId;
  value?: unknown;
  /** Only for `writeCommand`. */
  command?: string;
  /** In ms. Whatever still waits then is not sent any more. */
  expiresAt?: number;
  /** Nobody waits for it: whatever somebody wants of the appliance goes first. */
  canWait?: boolean;
}

export type BleRequestId = string | number;

/** The outcome of one characteristic of a batch; `value` is the data or the error. */
export interface BleRequestResult {
  status: 'fulfilled' | 'rejected';
  update: string;
  value?: unknown;
}

export interface BleCommandResponse {
  commandId: number;
  requestId: number;
  /** Below 0 for a failure. */
  responseCode: number;
  data?: unknown;
}

export interface NetworkLogin {
  ssid: string;
  pwd?: string;
  /** 0 for an open network. */
  auth?: number;
}

/** As an appliance hears it. */
export interface ScannedNetwork extends NetworkLogin {
  /** How strong it comes in, in dBm. */
  rssi?: number;
}

/** An appliance as Bluetooth knows it; the same partial records also go into the Device slice. */
export interface BluetoothDeviceRecord extends DeviceRecord {
  /** Through which the appliance was reached; its `id` addresses every request. Without one the phone has to look for it anew. */
  peripheral?: DiscoveredPeripheral | { id?: undefined };
  has_display?: boolean;
  registered?: Flag;
  is_register_available?: Flag;
  /** Proves to the devices service that the appliance is at hand. */
  signature?: string;
  /** Through which it reached the cloud before it was sent to another one, until it has come there; else empty. */
  last_network?: string;
  /** That it knows how to join. */
  saved_network?: unknown;
  /** Each reading takes the place of the whole list. */
  scanned_network?: { scanned?: ScannedNetwork[] };
}

/** An alert rule of a cook that its hub may not have yet. */
export interface OwedRule {
  deviceId: string;
  /** By which the rule is sent; each kind of rules has its own. */
  command: string;
  sessionId: string | number;
  rule: { notification_id?: unknown; [field: string]: unknown };
}

/** An alert of a cook, as its hub has told the phone. */
export interface HeardAlert {
  deviceId: string;
  sessionId: string;
  triggeredNotification: TriggeredNotification;
  /** In ms. */
  heardAt?: number;
  /** The cloud couldn't tell it, and only its words were missing. */
  isOurs?: boolean;
}

type PeripheralMap<Value> = Record<string, Value>;

/** A later request takes the place of an earlier one, also of another appliance: `ofAppliance` tells them apart. */
interface BluetoothRequests {
  turnOnBtState: ApplianceRequest;
  checkIfAvailableAndConnectState: ApplianceRequest<BluetoothDeviceRecord>;
  scanForDeviceAndConnectState: ApplianceRequest<BluetoothDeviceRecord>;
  scanForDeviceState: ApplianceRequest<{ peripheral: DiscoveredPeripheral }>;
  connectState: ApplianceRequest<BluetoothDeviceRecord>;
  reconnectAndSetupState: ApplianceRequest<true>;
  disconnectState: ApplianceRequest;
  initializeWifiSetupState: ApplianceRequest<true>;
  connectToWifiState: ApplianceRequest<true>;
  registerDeviceState: ApplianceRequest<true>;
  registerAndConnectToWifiState: ApplianceRequest<true>;
  registerDeviceAndSubscribeState: ApplianceRequest<true>;
  connectToCloudState: ApplianceRequest<true>;
  fileTransferState: ApplianceRequest<true>;
  rebootState: ApplianceRequest<true>;
}

export interface BluetoothSliceState extends Partial<BluetoothRequests> {
  /** As the phone last reported it; connecting needs "on". */
  btState: string;
  isScanProbe: boolean;
  isScanDevice: boolean;
  /** The last completed scan pass, which the set-up screens list. */
  peripherals: PeripheralMap<DiscoveredPeripheral>;
  /** The current scan pass so far. */
  scannedPeripherals: PeripheralMap<DiscoveredPeripheral>;
  /** What Bluetooth knows of each appliance, by device id. */
  uniqueDevices: Record<string, BluetoothDeviceRecord>;
  peripheralToDeviceMap: PeripheralMap<string>;
  peripheralToProbeAddressMap: PeripheralMap<string>;
  defaultMtuDevices: string[];
  /** An appliance stands here once per reconnection begun. */
  reconnectDeviceIds: string[];
  /** In the order in which the hubs are to get them. */
  owedRules: Record<string, OwedRule>;
  /** Nobody has been told of them yet, as the phone doesn't know what they mean. */
  untoldAlerts: HeardAlert[];
}
