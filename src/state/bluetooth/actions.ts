import { createAction, prepareAutoBatched } from '@reduxjs/toolkit';
import type { CommandService } from '@/base/catalogue/hubCommands';
import type { PromiseError } from '@/base/errors';
import type { DeviceUpdate } from '@/state/device/actions';
import type {
  BleCommandResponse,
  BleRequest,
  BleRequestId,
  BleRequestResult,
  BluetoothDeviceRecord,
  BluetoothSliceState,
  DiscoveredPeripheral,
  NetworkLogin,
  PendingAlertRule,
  ReceivedAlert,
} from './types';

interface ForDevice {
  deviceId: string;
}

interface Characteristics extends ForDevice {
  /** Names of Bluetooth characteristics, as the profile of the appliance's category defines them. */
  updates: string[];
}

interface RequestDone {
  requestId: BleRequestId;
}

interface RequestFailed extends RequestDone {
  error: PromiseError;
}

interface ScanFlags {
  scanDevice?: boolean;
  scanProbe?: boolean;
}

interface NetworkSetup extends ForDevice {
  network: NetworkLogin;
  /** Whether the appliance is already registered and only changes its Wi-Fi network. */
  isChangeNetwork?: boolean;
}

interface OnboardingExit {
  /** The onboarding screen's navigation object. */
  navigation: object;
  deviceId: string;
  /** Whether to return to the screen that opened the onboarding. */
  popToTop?: boolean;
}

/** Most of these actions don't change the state: they start or stop the Bluetooth workers, or report their outcomes. */
export const bluetoothActionCreators = {
  setBtState: createAction<Partial<BluetoothSliceState>>('BLUETOOTH_SET_STATE'),
  request: createAction<BleRequest>('BLUETOOTH_REQUEST'),

  /** `scanEvery` is the minimum time between two handled discoveries, in ms. */
  scan: createAction<ScanFlags & { scanEvery?: number }>('BLUETOOTH_SCAN'),
  continueScan: createAction('BLUETOOTH_CONTINUE_SCAN', prepareAutoBatched<void>()),
  /**
   * Ends every scan. `scanDevice` and `scanProbe` are the new values of the scan flags in the state, by default false.
   */
  stopScan: createAction<ScanFlags | undefined>('BLUETOOTH_STOP_SCAN'),
  scanForDevice: createAction<ForDevice & { seconds?: number }>('BLUETOOTH_SCAN_FOR_DEVICE'),
  scanForDeviceSuccess: createAction<{ peripheral: DiscoveredPeripheral }>(
    'BLUETOOTH_SCAN_FOR_DEVICE_SUCCESS',
  ),
  scanForDeviceFailed: createAction<PromiseError>('BLUETOOTH_SCAN_FOR_DEVICE_FAILED'),
  scanProbes: createAction('BLUETOOTH_SCAN_PROBES'),
  addPeripheral: createAction<DiscoveredPeripheral>('BLUETOOTH_ADD_PERIPHERAL'),
  handleDiscoverPeripheral: createAction<DiscoveredPeripheral>('BLUETOOTH_HANDLE_DISCOVERED_PERIPHERAL'),
  /** `peripheral` is the id of the peripheral, `status` the platform's code for the reason. */
  handleDisconnectPeripheral: createAction<{ peripheral: string; status?: number }>(
    'BLUETOOTH_UPDATE_DISCONNECTED_PERIPHERAL',
  ),

  turnOnBt: createAction('BLUETOOTH_TURN_ON'),
  turnOnBtSuccess: createAction('BLUETOOTH_TURN_ON_SUCCESS'),
  turnOnBtFailed: createAction<PromiseError>('BLUETOOTH_TURN_ON_SUCCESS_FAILED'),

  checkIfAvailableAndConnect: createAction<{ peripheral: DiscoveredPeripheral; connectToBtOnly?: boolean }>(
    'BLUETOOTH_CHECK_IF_AVAILABLE_AND_CONNECT',
  ),
  checkIfAvailableAndConnectSuccess: createAction<BluetoothDeviceRecord>(
    'BLUETOOTH_CHECK_IF_AVAILABLE_AND_CONNECT_SUCCESS',
  ),
  checkIfAvailableAndConnectFailed: createAction<PromiseError>(
    'BLUETOOTH_CHECK_IF_AVAILABLE_AND_CONNECT_FAILED',
  ),
  scanForDeviceAndConnect: createAction<ForDevice & { seconds?: number }>(
    'BLUETOOTH_SCAN_FOR_DEVICE_AND_CONNECT',
  ),
  scanForDeviceAndConnectSuccess: createAction<BluetoothDeviceRecord>(
    'BLUETOOTH_SCAN_FOR_DEVICE_AND_CONNECT_SUCCESS',
  ),
  scanForDeviceAndConnectFailed: createAction<PromiseError>('BLUETOOTH_SCAN_FOR_DEVICE_AND_CONNECT_FAILED'),
  scanForDeviceAndConnectReset: createAction('BLUETOOTH_SCAN_FOR_DEVICE_AND_CONNECT_RESET'),
  connect: createAction<{
    peripheral: DiscoveredPeripheral;
    isOnboarding?: boolean;
    isReconnect?: boolean;
    isRetry?: boolean;
    isManualReconnect?: boolean;
  }>('BLUETOOTH_CONNECT'),
  connectSuccess: createAction<BluetoothDeviceRecord>('BLUETOOTH_CONNECT_SUCCESS'),
  connectFailed: createAction<PromiseError>('BLUETOOTH_CONNECT_FAILED'),
  reconnectAndSetup: createAction<{ peripheral: DiscoveredPeripheral; isManualReconnect?: boolean }>(
    'BLUETOOTH_RECONNECT_AND_SETUP',
  ),
  reconnectAndSetupSuccess: createAction<true>('BLUETOOTH_RECONNECT_AND_SETUP_SUCCESS'),
  reconnectAndSetupFailed: createAction<PromiseError>('BLUETOOTH_RECONNECT_AND_SETUP_FAILED'),

  disconnect: createAction<{
    deviceId?: string;
    /** Identifies a peripheral that isn't a known appliance. */
    peripheralId?: string;
    shouldBtReconnectFromDisconnect?: boolean;
    removeBond?: boolean;
  }>('BLUETOOTH_DISCONNECT'),
  disconnectSuccess: createAction('BLUETOOTH_DISCONNECT_SUCCESS'),
  disconnectFailed: createAction<PromiseError>('BLUETOOTH_DISCONNECT_FAILED'),
  disconnectAndTurnOffReconnect: createAction<ForDevice>('BLUETOOTH_DISCONNECT_AND_TURN_OFF_RECONNECT'),
  disconnectAll: createAction<{ shouldBtReconnectFromDisconnect: boolean }>('BLUETOOTH_DISCONNECT_ALL'),
  disconnectAllSuccess: createAction('BLUETOOTH_DISCONNECT_ALL_SUCCESS'),
  disconnectAllFailed: createAction<PromiseError>('BLUETOOTH_DISCONNECT_ALL_FAILED'),

  /** Also reconnects an appliance that doesn't reconnect automatically. */
  manualReconnect: createAction<ForDevice>('BLUETOOTH_MANUAL_RECONNECT'),
  reconnect: createAction('BLUETOOTH_RECONNECT'),
  stopReconnect: createAction('BLUETOOTH_STOP_RECONNECT'),
  /** Reconnects disconnected hubs. `isOnlyForCooks` limits this to hubs with a running cook. */
  reconnectBtForAll: createAction<{ isOnlyForCooks: boolean } | undefined>('BLUETOOTH_RECONNECT_FOR_ALL'),

  /** Reads characteristics, and updates the appliance's records with their values unless `skipUpdate` is set. */
  read: createAction<Characteristics & { requestId?: BleRequestId; skipUpdate?: boolean }>('BLUETOOTH_READ'),
  readSuccess: createAction<BleRequestResult[]>('BLUETOOTH_READ_SUCCESS'),
  readFailed: createAction<PromiseError>('BLUETOOTH_READ_FAILED'),
  readRequestSuccess: createAction<RequestDone & { data: unknown }>('BLUETOOTH_READ_REQUEST_SUCCESS'),
  readRequestFailed: createAction<RequestFailed>('BLUETOOTH_READ_REQUEST_FAILED'),
  /** `values` has one value per name in `updates`, in the same order. */
  write: createAction<Characteristics & { values: unknown[]; requestId?: BleRequestId }>('BLUETOOTH_WRITE'),
  writeSuccess: createAction<BleRequestResult[]>('BLUETOOTH_WRITE_SUCCESS'),
  writeFailed: createAction<PromiseError>('BLUETOOTH_WRITE_FAILED'),
  writeRequestSuccess: createAction<RequestDone>('BLUETOOTH_WRITE_REQUEST_SUCCESS'),
  writeRequestFailed: createAction<RequestFailed>('BLUETOOTH_WRITE_REQUEST_FAILED'),
  writeCommand: createAction<
    ForDevice & {
      service: CommandService;
      command: string;
      values?: Record<string, unknown>[];
      requestId?: BleRequestId;
    }
  >('BLUETOOTH_WRITE_COMMAND'),
  writeCommandRequestSuccess: createAction('BLUETOOTH_WRITE_COMMAND_REQUEST_SUCCESS'),
  writeCommandRequestFailed: createAction<PromiseError>('BLUETOOTH_WRITE_COMMAND_REQUEST_FAILED'),

  startNotification: createAction<Characteristics>('BLUETOOTH_START_NOTIFICATION'),
  startNotificationSuccess: createAction<ForDevice & { data: BleRequestResult[] }>(
    'BLUETOOTH_START_NOTIFICATION_SUCCESS',
  ),
  startNotificationFailed: createAction<ForDevice & { error: PromiseError }>(
    'BLUETOOTH_START_NOTIFICATION_FAILED',
  ),
  startNotificationRequestSuccess: createAction<RequestDone>('BLUETOOTH_START_NOTIFICATION_REQUEST_SUCCESS'),
  startNotificationRequestFailed: createAction<RequestFailed>('BLUETOOTH_START_NOTIFICATION_REQUEST_FAILED'),
  /** An appliance reported a value. Workers that wait for a command's response or for a status take this action. */
  notify: createAction(
    'BLUETOOTH_NOTIFY',
    prepareAutoBatched<
      ForDevice & { update: string; device?: BluetoothDeviceRecord; commandResponse?: BleCommandResponse }
    >(),
  ),
  /** A hub reported the list of its probes or cooks. `values` is already decoded. */
  followList: createAction(
    'BLUETOOTH_FOLLOW_LIST',
    prepareAutoBatched<ForDevice & { update: string; values: unknown }>(),
  ),
  stopNotification: createAction<Characteristics>('BLUETOOTH_STOP_NOTIFICATION'),
  stopNotificationSuccess: createAction<BleRequestResult[]>('BLUETOOTH_STOP_NOTIFICATION_SUCCESS'),
  stopNotificationFailed: createAction<PromiseError>('BLUETOOTH_STOP_NOTIFICATION_FAILED'),
  stopNotificationRequestSuccess: createAction<RequestDone>('BLUETOOTH_STOP_NOTIFICATION_REQUEST_SUCCESS'),
  stopNotificationRequestFailed: createAction<RequestFailed>('BLUETOOTH_STOP_NOTIFICATION_REQUEST_FAILED'),

  /**
   * Updates the appliance's record. Only creates a record if `force` is set: a late report must not restore a removed
   * appliance.
   */
  updateDevice: createAction(
    'BLUETOOTH_UPDATE_DEVICE',
    prepareAutoBatched<DeviceUpdate<BluetoothDeviceRecord>>(),
  ),

  initializeWifiSetup: createAction<ForDevice>('BLUETOOTH_INITIALIZE_WIFI_SETUP'),
  initializeWifiSetupSuccess: createAction<true>('BLUETOOTH_INITIALIZE_WIFI_SETUP_SUCCESS'),
  initializeWifiSetupFailed: createAction<PromiseError>('BLUETOOTH_INITIALIZE_WIFI_SETUP_FAILED'),
  /** Despite its name, `seconds` is the polling interval in ms, here and in `startNetworkInfoTimer`. */
  startWifiNetworkTimer: createAction<ForDevice & { seconds?: number }>('BLUETOOTH_START_WIFI_NETWORK_TIMER'),
  startWifiNetworkTimerSuccess: createAction('BLUETOOTH_START_WIFI_NETWORK_TIMER_SUCCESS'),
  startWifiNetworkTimerFailed: createAction('BLUETOOTH_START_WIFI_NETWORK_TIMER_FAILED'),
  stopWifiNetworkTimer: createAction('BLUETOOTH_STOP_WIFI_NETWORK_TIMER'),
  startNetworkInfoTimer: createAction<ForDevice & { seconds?: number }>('BLUETOOTH_START_NETWORK_INFO_TIMER'),
  stopNetworkInfoTimer: createAction('BLUETOOTH_STOP_NETWORK_INFO_TIMER'),

  registerDevice: createAction<ForDevice & { isChangeNetwork?: boolean }>('BLUETOOTH_DEVICE_REGISTER'),
  registerDeviceSuccess: createAction<true>('BLUETOOTH_DEVICE_REGISTER_SUCCESS'),
  registerDeviceFailed: createAction<PromiseError>('BLUETOOTH_DEVICE_REGISTER_FAILED'),
  registerDeviceAndSubscribe: createAction<ForDevice & { isChangeNetwork?: boolean }>(
    'BLUETOOTH_DEVICE_REGISTER_AND_SUBSCRIBE',
  ),
  registerDeviceAndSubscribeSuccess: createAction<true>('BLUETOOTH_DEVICE_REGISTER_AND_SUBSCRIBE_SUCCESS'),
  registerDeviceAndSubscribeFailed: createAction<PromiseError>(
    'BLUETOOTH_DEVICE_REGISTER_AND_SUBSCRIBE_FAILED',
  ),
  /** `networkSaved`: the appliance already has the network's password. */
  connectToWifi: createAction<NetworkSetup & { networkSaved?: boolean }>('BLUETOOTH_CONNECT_TO_WIFI'),
  connectToWifiSuccess: createAction<true>('BLUETOOTH_CONNECT_TO_WIFI_SUCCESS'),
  connectToWifiFailed: createAction<PromiseError>('BLUETOOTH_CONNECT_TO_WIFI_FAILED'),
  registerAndConnectToWifi: createAction<NetworkSetup>('BLUETOOTH_REGISTER_AND_CONNECT_TO_WIFI'),
  registerAndConnectToWifiSuccess: createAction<true>('BLUETOOTH_REGISTER_AND_CONNECT_TO_WIFI_SUCCESS'),
  registerAndConnectToWifiFailed: createAction<PromiseError>('BLUETOOTH_REGISTER_AND_CONNECT_TO_WIFI_FAILED'),
  connectToCloud: createAction<NetworkSetup>('BLUETOOTH_CONNECT_TO_CLOUD'),
  connectToCloudSuccess: createAction<true>('BLUETOOTH_CONNECT_TO_CLOUD_SUCCESS'),
  connectToCloudFailed: createAction<PromiseError>('BLUETOOTH_CONNECT_TO_CLOUD_FAILED'),
  /** Returns appliances to their previous network if the app was closed while they were changing it. */
  returnToOldNetworks: createAction('BLUETOOTH_RETURN_TO_OLD_NETWORKS'),
  onboardingSuccess: createAction<OnboardingExit>('BLUETOOTH_ONBOARDING_SUCCESS'),
  onboardingFailed: createAction<Partial<OnboardingExit>>('BLUETOOTH_ONBOARDING_FAILED'),

  mapPeripheralToDevice: createAction<{ peripheralId: string; deviceId: string }>(
    'BLUETOOTH_MAP_PERIPHERAL_TO_DEVICE',
  ),
  mapPeripheralToProbeAddress: createAction<{ peripheralId: string; probeAddress: string }>(
    'BLUETOOTH_MAP_PERIPHERAL_TO_PROBE_ADDRESS',
  ),
  removePeripheralToDeviceMap: createAction<{ peripheralId: string }>(
    'BLUETOOTH_REMOVE_PERIPHERAL_TO_DEVICE_MAP',
  ),
  removeAllDevices: createAction('BLUETOOTH_REMOVE_ALL_DEVICE'),

  fileTransfer: createAction<
    ForDevice & { fileName: 'config' | 'serverCertificate'; requestId?: BleRequestId }
  >('BLUETOOTH_FILE_TRANSFER'),
  fileTransferSuccess: createAction<true>('BLUETOOTH_FILE_TRANSFER_SUCCESS'),
  fileTransferFailed: createAction<PromiseError>('BLUETOOTH_FILE_TRANSFER_FAILED'),

  /** The payload is the device id itself. */
  startReconnectId: createAction<string>('BLUETOOTH_START_RECONNECT_ID'),
  stopReconnectId: createAction<string>('BLUETOOTH_STOP_RECONNECT_ID'),
  /** With an id, `startWatchBleRequests` and `stopWatchBleRequests` apply to one peripheral, otherwise to all. */
  startWatchBleRequests: createAction<{ peripheralId: string } | undefined>(
    'BLUETOOTH_START_WATCH_BLE_REQUESTS',
  ),
  stopWatchBleRequests: createAction<{ peripheralId: string } | undefined>(
    'BLUETOOTH_STOP_WATCH_BLE_REQUESTS',
  ),
  /** Notifies the user of a probe's alert if the cloud can't. */
  sendBleOnlyLocalNotification: createAction<ReceivedAlert>('BLUETOOTH_SEND_BLE_ONLY_LOCAL_NOTIFICATION'),
  /**
   * Keeps an alert that the user hasn't been notified of yet, until its text is known or the cloud notifies the user.
   */
  addPendingAlert: createAction<ReceivedAlert>('BLUETOOTH_ADD_PENDING_ALERT'),
  removePendingAlerts: createAction<ReceivedAlert[]>('BLUETOOTH_REMOVE_PENDING_ALERTS'),
  /** Keeps alert rules until their hub has confirmed them. `removePendingRules` removes them by the same keys. */
  addPendingRules: createAction<Record<string, PendingAlertRule>>('BLUETOOTH_ADD_PENDING_RULES'),
  removePendingRules: createAction<string[]>('BLUETOOTH_REMOVE_PENDING_RULES'),
  reboot: createAction<ForDevice & { requestId?: BleRequestId }>('BLUETOOTH_REBOOT'),
  rebootSuccess: createAction<true>('BLUETOOTH_REBOOT_SUCCESS'),
  rebootFailed: createAction<PromiseError>('BLUETOOTH_REBOOT_FAILED'),
};
