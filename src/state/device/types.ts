import type { DeviceCategory, DeviceVideos } from '@/base/catalogue/appliances';
import type { FeatureCompatibility } from '@/base/catalogue/features';
import type { WifiDisconnectionWarningType } from '@/base/catalogue/statusCodes';
import type { ApplianceRequestState } from '@/state/access/applianceRequestState';
import type { PromiseState } from '@/state/access/promiseState';
import type { CookingStateNotification, OvenActivity, OvenSession, SessionId } from './cookReports';

/** 0 or 1, as appliances report it, or a boolean. A missing flag counts as not set. */
export type Flag = number | boolean;

export interface DeviceIdentity {
  model_number?: string;
  model_variant?: string;
  serial_number?: string;
  hw_version?: string;
  /** The firmware's version. */
  manifest_version?: string;
  esp_rev?: string;
  msp_rev?: string;
  generation?: string | number;
  /** The user's name for the appliance. */
  device_name?: string;
  /** The devices service's id of the category. */
  category_uuid?: string;
}

/** Settings of a cooker's cook. Times are in seconds, temperatures in °F. */
export interface CookerCookSettings {
  category?: number;
  /** Name of the cook, for example of its preset or favourite. */
  name?: string;
  /** File name of the picture that is shown with the cook. */
  icon?: string;
  /** Cookers use a number, ovens a text. */
  cooking_method?: number | string;
  target_temp?: number;
  cooking_time?: number;
  /** Time to wait before the cook starts. */
  delay_time?: number;
  pres_level?: number;
  pres_release?: number;
  temp_level?: number;
  keep_warm?: number;
  preheat_enabled?: number;
  preheat_time?: number;
  /** Whether the food is seared after cooking. */
  post_sear?: number;
}

export interface CookerState extends CookerCookSettings {
  session_id?: SessionId;
  operating_state?: number;
  flip?: Flag;
  gc_link?: Flag;
  state_progress_percent?: number;
  state_elapsed_time?: number;
  state_remaining_time?: number;
  /** When the cooker made the report, in seconds by its own clock. */
  time_stamp?: number;
  /**
   * When the phone received the report, in ms. For ovens, this is the only field that is set, because their state is in
   * other records.
   */
  heardAt?: number;
  /**
   * Whom the cloud notifies of the cook: `notification` names the user, `notification_key` a single app installation.
   */
  notification?: string;
  notification_key?: string;
}

export interface DeviceStatus {
  operating_error?: number;
  operating_warning?: number;
  /** For cookers: a `LID_STATUS`. */
  lid_status?: number | string;
  /** A `CLOUD_STATUS`: the appliance's progress in connecting to the cloud. */
  cloud_status?: number;
}

interface DeviceSystem {
  language?: string;
  weight_unit?: number;
  has_new_update?: Flag;
  probe_scan_notification?: Flag;
  temp_unit?: number;
  /** Offset from Greenwich time, in hours. */
  timezone?: number;
  auto_dst?: Flag;
  use_24hour_notation?: Flag;
  /** A code for when the oven's light is on. */
  cavity_light_mode?: number;
  wifi_mode?: Flag;
  /** In seconds. */
  sleep_timeout?: number;
}

export interface DeviceNetwork {
  connected?: Flag;
  ssid?: string;
  rssi?: number;
  auth?: number;
  /** A code for why the appliance isn't connected to the network. */
  reason?: number;
  mac?: string;
}

interface DeviceAudio {
  mute?: Flag;
  volume?: number;
  voice_notification?: Flag;
}

export interface DeviceBattery {
  battery_level?: number;
  battery_status?: number;
}

export interface FirmwareManifest {
  level?: string | number;
  version?: string;
  description?: string;
}

/** A firmware update as the devices service reports it. */
export interface OtaSession {
  started_at?: string | number | null;
  ended_at?: string | number | null;
  ota_status?: number | null;
  is_new?: Flag;
  progress_percent?: number;
}

/** A hub's owner, as the hub reports it, and where it sends its alerts. */
export interface HubOwner {
  cognito_id?: string;
  notification_key?: string;
}

/**
 * An appliance that the user owns, or that was shared with the user. Partial updates have the same type. The store also
 * keeps reported fields that aren't listed here. List a field here if the code needs it.
 */
export interface DeviceRecord {
  device_id?: string;
  first_connected_at?: string | number | null;

  /** The fields from here to `device_content` are copied from the model's entry in the app's catalogue. */
  id?: number;
  category_id?: string;
  name?: string;
  type?: string;
  is_wifi_required?: boolean;
  device_content?: DeviceVideos;

  device?: DeviceIdentity;
  is_wifi_connected?: Flag;
  is_bt_connected?: Flag;
  should_bt_reconnect?: Flag;
  should_bt_reconnect_from_disconnect?: Flag;
  is_defer_wifi_onboard?: Flag;
  is_rebooting?: Flag;
  onboarding?: Flag;

  /** These three fields are for shared appliances. Without a role, the user owns the appliance. */
  role?: string;
  shared_device_id?: string;
  owner_cognito_id?: string;

  state?: CookerState;
  status?: DeviceStatus;
  system?: DeviceSystem;
  network?: DeviceNetwork;
  audio?: DeviceAudio;
  battery?: DeviceBattery;
  haptic?: { vibration?: Flag; sound?: Flag };
  user?: HubOwner;
  /** The last command that a cooker executed. `status` is 0 for success. */
  last_command?: { id?: string | number; status?: number };
  favorites?: CookerFavorite[];
  display?: { brightness?: number };
  developer?: { dt_update_interval?: number };
  oven_io?: { door_status?: string | number };
  appliance_session?: OvenActivity;
  cooking_sessions?: OvenSession[];
  device_state?: string;
  device_error?: number;

  /** The probes that a hub or an oven has registered, docked or found, by address. */
  registered_list?: string[];
  docked_list?: string[];
  scanned_probes?: string[];

  /** The guided recipe that uses the appliance. Undefined if none does. */
  recipeId?: string | number;
  guidedId?: string;
  /** Whether the cooker still has to be released from a recipe that has ended. */
  isReleaseOwed?: boolean;
  /** Id of the recipe's cook, as the appliance will report it. */
  sessionId?: SessionId;
  group?: 1;
  manifest?: FirmwareManifest;
  ota_session?: OtaSession;
  /** Status of a firmware update, as the appliance itself reports it. */
  ota_status?: number | null;
  /** When a hub or an oven made its last report, by its own clock, in seconds. */
  time_stamp?: number;
  /** Firmware version in the devices service's list. Use `device.manifest_version` instead. */
  manifest_version?: string;
  /** When fields were last set with `uniqueDeviceUpdateBulk`, in ms. */
  lastUpdated?: number;
  otaState?: PromiseState;
}

export type DeviceMap = Record<string, DeviceRecord>;

export type ProbeUpdateSource = 'insta_read' | 'bluetooth_notify' | 'bluetooth_read' | 'wifi';

/** A thermometer probe. Temperatures are whole degrees Fahrenheit. */
export interface ProbeRecord {
  address?: string;
  name?: string;
  number?: number;
  size?: string | number;
  color?: string | number;
  type?: string | number;
  serial_number?: string;
  model_number?: string;
  model_variant?: string;
  service_config?: unknown;
  fw_version?: string;
  hw_version?: string;
  /** The probe's id in the devices service. */
  probe_id?: string;
  /** Whether the devices service knows the probe. Undefined until the service was asked. */
  is_provisioned?: boolean;
  registered?: Flag;
  /** Whether an oven has stored the probe. */
  is_saved?: Flag;
  is_active?: Flag;
  /** Id of the appliance that last received or docked the probe. */
  heardBy?: string;
  /** Number of the hub's dock that holds the probe. 0 outside a dock. */
  dock_number?: number;
  battery_level?: number;
  internal_temp?: number;
  ambient_temp?: number;
  tip1_temp?: number;
  tip2_temp?: number;
  tip3_temp?: number;
  tip4_temp?: number;
  ic_temp?: number;
  rssi?: number;
  /** In seconds since 1970. */
  time_stamp?: number;
  last_update_source?: ProbeUpdateSource;
  is_sensor_fail?: boolean;
  is_overheat?: boolean;
  is_incompatible?: Flag;
  showAmbient?: boolean;
  appearance?: { attributes?: ProbeAttributes };
}

export interface ProbeAttributes {
  decal_type?: number;
  probe_type?: number;
}

export type ProbeMap = Record<string, ProbeRecord>;

/** What the app records about a cook (by session id) or a guided recipe (by guided id). */
export interface RecordedDataEntry {
  cookingCategory?: number;
  target_temp?: number;
  remove_temp?: number;
  /** The probe's reading at the start of the cook. */
  internal_temp?: number;
  /** In minutes. */
  resting_time?: number;
  doneness?: string;
  /** Number of doneness levels that the user could choose from. */
  numDonenessData?: number;
  /** Cooking time in seconds. 0 if the chosen doneness has no time of its own. */
  total_time?: number;
  /** Client id of the app installation that started the cook. Empty if it had none yet. */
  startedBy?: string;
  /** When the cook was sent to the appliance, in ms. The appliance may not have reported it yet. */
  sentAt?: number;
  /**
   * Whether the appliance still needs the `notification_key`, because the cook started before the cloud had registered
   * this app installation.
   */
  isKeyMissing?: boolean;
  historyData?: unknown;
  /** Whether the cook's history entry has been sent. */
  isInHistory?: boolean;
  connectivityType?: 'wifi' | 'bluetooth';
  isRemoveTempSet?: boolean;
  isRemoveTempAdjustedChecked?: boolean;
  owedRemoval?: PendingRemoval;
  /** Rule ids of the alerts that this phone received from the hub. */
  heardAlerts?: string[];
  /** When the phone last received an alert of which it notified the user itself, without the cloud, in ms. */
  toldAlertAt?: number;
  isGraphOpen?: boolean;
  isMultiSelectionOpen?: boolean;
  isInsertionWarningDismissed?: boolean;
  dismissedWifiWarning?: WifiDisconnectionWarningType;
  sensorVisibility?: Record<string, boolean>;
}

/**
 * A new temperature at which food comes off the heat, because the user has changed the target. Kept until the hub has
 * accepted it.
 */
interface PendingRemoval {
  /** The new target, in °F. It is sent before `removeTemp`, and the hub may refuse it. */
  targetTemp: number;
  removeTemp: number;
  /** Id of the alert that took the food off the heat. Only set if the food now has to go back on the heat. */
  afterId?: string;
  /**
   * The alert rules that came after the alert `afterId`. They have to follow the next alert that takes the food off the
   * heat.
   */
  following?: CookingStateNotification[];
}

export interface CookerFavorite extends CookerCookSettings {
  /** Has 20 characters. */
  id?: string;
}

/** A category of appliances in the devices service. */
export interface CategoryRecord {
  category_id: string;
  /** "SC" for cookers, "ST" for thermometers, "SO" for mini ovens. */
  short_code?: string;
  name?: string;
  /** URL of a picture that is shown in a single colour. */
  icon?: string;
}

export interface ModelRecord {
  model_number: string;
  category_id?: string;
  name?: string;
  /** URL of the model's picture. */
  icon?: string;
  /** URL of the user guide, a PDF. */
  user_guide?: string;
}

/** Texts and sounds of one kind of alert. */
export interface NotificationCategoryRecord {
  notification_category?: number;
  /** The name that ovens use for the category. */
  notification_category_text?: string;
  description?: string;
  display_text?: string;
  short_display_text?: string;
  reminder_time?: number;
  /** May contain the placeholder "{probe_number}". */
  audio_clips?: string[];
  category_id?: string;
}

/** The onboarding in progress. */
export interface OnboardingState extends Partial<PromiseState> {
  deviceId?: string;
  /** Name of the onboarding's first screen. */
  route?: string;
}

export interface DeviceSliceState {
  /** Keyed by device id. */
  uniqueDevices: DeviceMap;
  /** `probes` is keyed by Bluetooth address. */
  accessories: { probes?: ProbeMap };
  /** Keyed by session id or guided id. */
  recordedData: Record<string, RecordedDataEntry>;
  /** The app's own appliance categories, with the keys "1" to "4". */
  deviceCategories: Readonly<Record<string, DeviceCategory | undefined>>;
  /** Categories of the devices service, by its ids. */
  categories: Record<string, CategoryRecord>;
  models: Record<string, ModelRecord>;
  /** Sorted by number. Some numbers may be missing. */
  notificationCategories: NotificationCategoryRecord[];
  connectState: OnboardingState;
  displayedPendingSharedDeviceIds: string[];
  applianceCardOrder: string[];
  showActiveApplianceCardsFirst: boolean;
  cookControlDeviceId?: string;
  /**
   * Appliances that were reset, but still have to be removed from the account. Contains the time of the reset in ms,
   * keyed by device id.
   */
  owedDeregistrations: Record<string, number>;
  invitations?: object;
  checkForUpdateState?: ApplianceRequestState;
  deviceSetBulkState?: PromiseState;
  removeDeviceState?: ApplianceRequestState;
  resetDeviceState?: ApplianceRequestState;
  featureCompatibilitiesState?: PromiseState<FeatureCompatibility[]>;
}
