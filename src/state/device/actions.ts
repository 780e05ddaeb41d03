import { createAction, prepareAutoBatched } from '@reduxjs/toolkit';
import type { FeatureCompatibility } from '@/base/catalogue/features';
import type { CommandService } from '@/base/catalogue/hubCommands';
import type { PromiseError } from '@/base/errors';
import { createPromiseAction } from '@/state/access/promiseAction';
import type { PromiseState } from '@/state/access/promiseState';
import type { CommandObj } from '@/state/commandCenter/types';
import type { SessionId } from './cookReports';
import type { HubCookChange } from './hubCookChange';
import type {
  CookerFavorite,
  DeviceMap,
  DeviceRecord,
  DeviceSliceState,
  FirmwareManifest,
  Flag,
  OnboardingState,
  OtaSession,
  ProbeRecord,
  RecordedDataEntry,
} from './types';

type RequestId = string | number;

interface ForDevice {
  deviceId: string;
}

/** A command to an appliance. The worker creates a request id if there is none. */
interface Command extends ForDevice {
  requestId?: RequestId;
}

interface CookCommand extends Command {
  sessionId?: SessionId;
}

export interface StartCookCommand extends CookCommand {
  /** The payload of the start command, as the appliance's protocol defines it. */
  data: Record<string, unknown>;
  historyData?: unknown;
  /** Whether to send the cook's alerts to all phones of the user named in `data`, not only to this one. */
  notifiesAllPhones?: boolean;
  /**
   * Ids of this phone's earlier attempts to start the same cook. The appliance didn't respond, but may have started a
   * cook for each attempt. These cooks are ended.
   */
  insteadOf?: readonly string[];
}

export interface DeviceUpdate<Device extends DeviceRecord = DeviceRecord> extends ForDevice {
  device?: Device;
  /** Whether to create the record if there is none. */
  force?: boolean;
  overwrite?: boolean;
}

export interface DeviceFieldsUpdate extends ForDevice {
  /** Names of the fields to set. `values` has one value for each. */
  updates: (keyof DeviceRecord)[];
  values: unknown[];
}

export interface ProbeUpdate {
  probeAddress: string;
  probe: ProbeRecord;
}

interface OtaFailure extends ForDevice {
  error: PromiseError & { ota?: OtaSession };
}

export type CookerSetter =
  'set_setting' | 'set_operation' | 'set_favorite' | 'remove_favorite' | 'ota_update' | 'factory_reset';

interface DeviceSetBulk extends ForDevice {
  /**
   * The cooker's settings to change. `values` has one value for each. Don't start cooks this way: `startCook` also
   * waits for the connection and records who started the cook.
   */
  setters: readonly CookerSetter[];
  values: unknown[];
  callback?: CommandObj['callback'];
  commandActions?: CommandObj['commandActions'];
}

interface DeviceSetCommand extends Command {
  command: string;
  /** An array if the command is about several records. */
  data?: object;
  service?: CommandService;
  version?: 'v1' | 'v2' | 'v3';
  useBTOnly?: boolean;
}

interface UpdateSystem extends Command {
  /** The settings to write. */
  payload: Record<string, unknown>;
  command?: 'audio' | 'system' | 'developer' | 'display' | 'device';
}

interface ConnectRequest extends Partial<ForDevice> {
  modelNumber?: string;
  deviceCategory?: string;
  connectToBtOnly?: boolean;
  isReconnect?: boolean;
}

interface SyncSharedDevices {
  forceRefreshToken?: boolean;
  shouldReconnectIot?: boolean;
  shouldNavigate?: boolean;
  shouldUpdateEndpoint?: boolean;
  isDeviceListUpdated?: boolean;
}

interface UpdateCheck {
  has_new_update?: Flag;
  manifest?: FirmwareManifest;
}

/** Either `store` or `remove`. Stored favourites replace those with the same id. */
export interface CookerFavoritesChange {
  store?: CookerFavorite[];
  remove?: string[];
}

/** Most of these actions don't change the state: they start workers, or report their outcomes. */
export const deviceActionCreators = {
  setDeviceState: createAction<Partial<DeviceSliceState>>('DEVICE_SET_STATE'),
  loadDeviceCategories: createAction('DEVICE_LOAD_CATEGORIES_WITH_TYPES'),
  loadCategories: createAction('DEVICE_LOAD_CATEGORIES'),
  loadModels: createAction('DEVICE_LOAD_MODELS'),
  clearConnectState: createAction('DEVICE_CLEAR_CONNECT_STATE'),
  updateConnectState: createAction<Pick<OnboardingState, 'deviceId' | 'route'>>(
    'DEVICE_UPDATE_CONNECT_STATE',
  ),
  loadNotificationCategories: createAction('DEVICE_LOAD_NOTIFICATION_CATEGORIES'),
  setDevices: createAction<DeviceMap>('DEVICES_SET'),
  removeDevice: createAction<ForDevice>('DEVICES_REMOVE_DEVICE'),
  removeDeviceSuccess: createAction('DEVICE_REMOVE_SUCCESS'),
  removeDeviceFailed: createAction<PromiseError>('DEVICE_REMOVE_FAILED'),
  uniqueDeviceUpdateBulk: createAction(
    'DEVICES_SPECIFIC_DEVICE_UPDATE_BULK',
    (payload: DeviceFieldsUpdate) => ({
      payload,
      meta: { now: Date.now() },
    }),
  ),
  /** The payload is the device id itself. */
  deleteDevice: createAction<string>('DEVICES_DELETE_DEVICE'),
  deviceSetCommand: createAction<DeviceSetCommand>('DEVICE_DEVICE_SET_COMMAND'),
  deviceSetCommandSuccess: createAction<{ requestId?: RequestId; data?: unknown }>(
    'DEVICE_DEVICE_SET_COMMAND_SUCCESS',
  ),
  deviceSetCommandFailed: createAction<PromiseError>('DEVICE_DEVICE_SET_COMMAND_FAILED'),
  startCook: createAction<StartCookCommand>('DEVICE_START_COOK'),
  startCookPromise: createPromiseAction<StartCookCommand, { sessionId: string }>('DEVICE_START_COOK_PROMISE'),
  /**
   * Requests a reading from a probe's hub. Resolves once the reading is current. Rejects if the hub can't provide one.
   */
  refreshReadingPromise: createPromiseAction<ForDevice & { address: string }>(
    'DEVICE_REFRESH_READING_PROMISE',
  ),
  /** Requests the current state of a cooker or an oven. Resolves with undefined if the appliance doesn't respond. */
  readAppliancePromise: createPromiseAction<ForDevice, DeviceRecord | undefined>(
    'DEVICE_READ_APPLIANCE_PROMISE',
  ),
  /** Reads the favourites that a cooker has stored, and updates the appliance's record with them. */
  readCookerFavorites: createAction<ForDevice>('DEVICE_READ_COOKER_FAVORITES'),
  /**
   * Changes the favourites that a cooker has stored. Resolves with whether the cooker made the change. This is also
   * checked if the cooker's response was lost.
   */
  changeCookerFavoritesPromise: createPromiseAction<ForDevice & CookerFavoritesChange, boolean>(
    'DEVICE_CHANGE_COOKER_FAVORITES_PROMISE',
  ),
  updateCook: createAction<CookCommand & { data: Record<string, unknown> }>('DEVICE_UPDATE_COOK'),
  /**
   * Changes a hub's running cook. The new value is shown at once. If the hub doesn't accept the change, the user is
   * notified.
   */
  changeHubCook: createAction<Command & { sessionId: string; change: HubCookChange }>(
    'DEVICE_CHANGE_HUB_COOK',
  ),
  /** Restarts a cooker's cook with its current settings. */
  startCookOver: createAction<ForDevice & { sessionId: SessionId }>('DEVICE_START_COOK_OVER'),
  pauseCook: createAction<CookCommand>('DEVICE_PAUSE_COOK'),
  cancelCook: createAction<CookCommand & { isFinished?: boolean }>('DEVICE_CANCEL_COOK'),
  cancelAllCooks: createAction<ForDevice>('DEVICE_CANCEL_ALL_COOKS'),
  cancelAllCooksSuccess: createAction<true>('DEVICE_CANCEL_ALL_COOKS_SUCCESS'),
  cancelAllCooksFailed: createAction<PromiseError>('DEVICE_CANCEL_ALL_COOKS_FAILED'),
  ackCookAlert: createAction<CookCommand & { actionId?: RequestId; alertId?: RequestId }>(
    'DEVICE_ACK_COOK_ALERT',
  ),
  startCookAction: createAction<CookCommand & { actionId?: RequestId }>('DEVICE_START_COOK_ACTION'),
  addCookAction: createAction<CookCommand & { before?: unknown; method: unknown }>('DEVICE_ADD_COOK_ACTION'),
  updateCookAction: createAction<CookCommand & { method: unknown }>('DEVICE_UPDATE_COOK_ACTION'),
  removeCookMethod: createAction<CookCommand & { methodId: RequestId }>('DEVICE_REMOVE_COOK_METHOD'),
  /** In the next three commands, `duration` and `adjust` are in seconds. */
  delayCook: createAction<CookCommand & { duration?: number }>('DEVICE_DELAY_COOK'),
  addTime: createAction<CookCommand & { duration?: number }>('DEVICE_ADD_TIME'),
  adjustTime: createAction<CookCommand & { adjust?: number }>('DEVICE_ADJUST_TIME'),
  keepWarm: createAction<CookCommand>('DEVICE_KEEP_WARM'),
  resumeCook: createAction<CookCommand>('DEVICE_RESUME_COOK'),
  skipPreheat: createAction<CookCommand>('DEVICE_SKIP_PREHEAT'),
  updateHaptic: createAction<Command & { data: { sound?: unknown; vibration?: unknown } }>(
    'DEVICE_UPDATE_HAPTIC',
  ),
  /** `duration` is in seconds. */
  startScanProbes: createAction<Command & { duration?: number }>('DEVICE_START_SCAN_PROBES'),
  stopScanProbes: createAction<Command>('DEVICE_STOP_SCAN_PROBES'),
  getProbes: createAction<Command & { probeAddresses: string[] }>('DEVICE_GET_PROBES'),
  setDeviceOvenIO: createAction<Command & { data: Record<string, unknown> }>('DEVICE_SET_OVEN_IO'),
  deviceSetBulk: createAction<DeviceSetBulk>('DEVICE_DEVICE_SET_BULK'),
  deviceSetBulkSuccess: createAction<true>('DEVICE_DEVICE_SET_BULK_SUCCESS'),
  deviceSetBulkFailed: createAction<PromiseError>('DEVICE_DEVICE_SET_BULK_FAILED'),
  updateProbe: createAction('DEVICE_UPDATE_PROBE', prepareAutoBatched<ProbeUpdate>()),
  updateDevice: createAction('DEVICE_UPDATE', prepareAutoBatched<DeviceUpdate>()),
  updateAllDevices: createAction<{ device: DeviceRecord }>('DEVICE_UPDATE_ALL'),
  cleanDeviceState: createAction('DEVICE_CLEAN_DEVICE_STATE'),
  register: createAction<ForDevice & { signature?: string; registered?: Flag }>('DEVICE_REGISTER'),
  registerSuccess: createAction<true>('DEVICE_REGISTER_SUCCESS'),
  registerFailed: createAction<unknown>('DEVICE_REGISTER_FAILED'),
  activateWarranty: createAction<ForDevice>('DEVICE_ACTIVATE_WARRANTY'),
  activateWarrantySuccess: createAction<true>('DEVICE_ACTIVATE_WARRANTY_SUCCESS'),
  activateWarrantyFailed: createAction<unknown>('DEVICE_ACTIVATE_WARRANTY_FAILED'),
  checkForUpdate: createAction<ForDevice>('DEVICE_CHECK_FOR_UPDATE'),
  checkForUpdateSuccess: createAction<UpdateCheck>('DEVICE_CHECK_FOR_UPDATE_SUCCESS'),
  checkForUpdateFailed: createAction<PromiseError>('DEVICE_CHECK_FOR_UPDATE_FAILED'),
  checkForUpdateForAll: createAction('DEVICE_CHECK_FOR_UPDATE_FOR_ALL'),
  ota: createAction<ForDevice & { manifest?: FirmwareManifest }>('DEVICE_OTA'),
  otaSuccess: createAction<ForDevice & { data: true }>('DEVICE_OTA_SUCCESS'),
  otaFailed: createAction<OtaFailure>('DEVICE_OTA_FAILED'),
  otaReset: createAction<ForDevice>('DEVICE_OTA_RESET'),
  /** The payload is the device id itself. */
  getOtaStatus: createAction<string>('DEVICE_GET_OTA_STATUS'),
  updateOtaStatus: createAction<ForDevice & { ota: { ota_status?: number; is_new?: boolean } }>(
    'DEVICE_UPDATE_OTA_STATUS',
  ),
  checkOtaStatusForAll: createAction('DEVICE_CHECK_OTA_STATUS_FOR_ALL'),
  connect: createAction<ConnectRequest | undefined>('DEVICE_CONNECT'),
  connectSuccess: createAction<true>('DEVICE_CONNECT_SUCCESS'),
  connectFailed: createAction<PromiseError>('DEVICE_CONNECT_FAILED'),
  retrieveAllDeviceState: createAction('DEVICE_RETRIEVE_ALL_DEVICE_STATE'),
  checkWifiConnection: createAction<ForDevice & { connected?: boolean; pubsubDisconnected?: boolean }>(
    'DEVICE_CHECK_WIFI_CONNECTION',
  ),
  resetDevice: createAction<ForDevice & { useBTOnly?: boolean; requestId?: RequestId }>('DEVICE_RESET'),
  resetDeviceSuccess: createAction('DEVICE_RESET_SUCCESS'),
  resetDeviceFailed: createAction<PromiseError>('DEVICE_RESET_FAILED'),
  addPendingDeregistration: createAction<ForDevice & { resetAt: number }>(
    'DEVICE_ADD_PENDING_DEREGISTRATION',
  ),
  removePendingDeregistration: createAction<ForDevice>('DEVICE_REMOVE_PENDING_DEREGISTRATION'),
  factoryReset: createAction<ForDevice & { useBTOnly?: boolean }>('DEVICE_FACTORY_RESET'),
  factoryResetSuccess: createAction<true>('DEVICE_FACTORY_RESET_SUCCESS'),
  factoryResetFailed: createAction<PromiseError>('DEVICE_FACTORY_RESET_FAILED'),
  retrieveFeatureCompatibilities: createAction('RETRIEVE_FEATURE_COMPATIBILITIES'),
  retrieveFeatureCompatibilitiesSuccess: createAction<FeatureCompatibility[]>(
    'RETRIEVE_FEATURE_COMPATIBILITIES_SUCCESS',
  ),
  retrieveFeatureCompatibilitiesFailed: createAction<PromiseError>('RETRIEVE_FEATURE_COMPATIBILITIES_FAILED'),
  registerRecordedData: createAction<{ id: string; data: RecordedDataEntry }>(
    'DEVICE_REGISTER_RECORDED_DATA',
  ),
  deregisterRecordedData: createAction<{ id: string; data: (keyof RecordedDataEntry)[] }>(
    'DEVICE_DEREGISTER_RECORDED_DATA',
  ),
  deregisterAllRecordedDataById: createAction<{ id: string }>('DEVICE_DEREGISTER_ALL_RECORDED_DATA_BY_ID'),
  deregisterRecordedDataOfCooks: createAction<{ ids: string[] }>('DEVICE_DEREGISTER_RECORDED_DATA_OF_COOKS'),
  deregisterAllRecordedDataByCookingCategory: createAction<{ cookingCategory: number }>(
    'DEVICE_DEREGISTER_ALL_RECORDED_DATA_BY_COOKING_CATEGORY',
  ),
  syncSharedDevices: createAction<SyncSharedDevices | undefined>('DEVICE_SYNC_SHARED_DEVICES'),
  updateSystem: createAction<UpdateSystem>('DEVICE_UPDATE_SYSTEM'),
  updateSystemSuccess: createAction<{ requestId?: RequestId }>('DEVICE_UPDATE_SYSTEM_SUCCESS'),
  setDeviceName: createAction<ForDevice & { name: string }>('DEVICE_SET_DEVICE_NAME'),
  getProbeDockedList: createAction<Command>('DEVICE_GET_PROBE_DOCKED_LIST'),
  requestNotify: createAction<{ requestId: RequestId } & PromiseState<unknown, unknown>>(
    'DEVICE_REQUEST_NOTIFY',
  ),
  registerProbe: createAction<Command & { modelNumber?: string; address: string }>('DEVICE_REGISTER_PROBE'),
  getLatestProbeData: createAction<Command & { address?: string }>('DEVICE_GET_LATEST_PROBE_DATA'),
  getLatestProbeDataSuccess: createAction<true>('DEVICE_GET_LATEST_PROBE_DATA_SUCCESS'),
  getLatestProbeDataFailed: createAction<unknown>('DEVICE_GET_LATEST_PROBE_DATA_FAILED'),
  getProbeByAddress: createAction<string>('DEVICE_GET_PROBE_BY_ADDRESS'),
  getLatestSessionData: createAction<Command>('DEVICE_GET_LATEST_SESSION_DATA'),
  getLatestSessionDataSuccess: createAction<unknown>('DEVICE_GET_LATEST_SESSION_DATA_SUCCESS'),
  getLatestSessionDataFailed: createAction<PromiseError>('DEVICE_GET_LATEST_SESSION_DATA_FAILED'),
  updateProbeName: createAction<Command & { address: string; name: string }>('DEVICE_UPDATE_PROBE_NAME'),
  updateProbeInfoByBluetooth: createAction(
    'DEVICE_UPDATE_PROBE_INFO_BY_BLUETOOTH',
    prepareAutoBatched<{ probe: ProbeRecord }>(),
  ),
  setDisplayedPendingSharedDeviceIds: createAction<string[]>(
    'DEVICE_SET_DISPLAYED_PENDING_SHARED_DEVICE_IDS',
  ),
  setApplianceCardOrder: createAction<string[]>('DEVICE_SET_APPLIANCE_CARD_ORDER'),
  setShowActiveApplianceCardsFirst: createAction<boolean>('DEVICE_SET_SHOW_ACTIVE_APPLIANCE_CARDS_FIRST'),
};
