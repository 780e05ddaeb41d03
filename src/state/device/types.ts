import type { DeviceCategory, DeviceContent } from '@/base/catalogue/appliances';
import type { FeatureCompatibility } from '@/base/catalogue/features';
import type { WifiDisconnectionWarningType } from '@/base/catalogue/statusCodes';
import type { ApplianceRequest } from '@/state/access/applianceRequest';
import type { PromiseState } from '@/state/access/promiseState';
import type { ApplianceSession, CookingSession, CookingStateNotification, SessionId } from './cookReports';

/** 0 or 1 as appliances report them; a missing flag is not set. */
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

/** What a cooker is told to cook. Times are in seconds, temperatures in degrees Fahrenheit. */
export interface CookerSettings {
  category?: number;
  /** The program's. */
  name?: string;
  /** A picture's file name. */
  icon?: string;
  /** Cookers have numbers for theirs, ovens texts. */
  cooking_method?: number | string;
  target_temp?: number;
  cooking_time?: number;
  /** How long the food waits before the cook begins. */
  delay_time?: number;
  pres_level?: number;
  pres_release?: number;
  temp_level?: number;
  keep_warm?: number;
  preheat_enabled?: number;
  preheat_time?: number;
  /** Whether the food is seared when it is done. */
  post_sear?: number;
}

export interface CookState extends CookerSettings {
  session_id?: SessionId;
  operating_state?: number;
  flip?: Flag;
  gc_link?: Flag;
  state_progress_percent?: number;
  state_elapsed_time?: number;
  state_remaining_time?: number;
  /** When the cooker made the report, by its own clock. */
  time_stamp?: number;
  /** When the phone heard it, in ms. Ovens tell elsewhere what they do, and have this alone here. */
  heardAt?: number;
  /** Whom the cloud calls. */
  notification?: string;
  notification_key?: string;
}

export interface DeviceStatus {
  operating_error?: number;
  operating_warning?: number;
  /** A `LID_STATUS`, of cookers. */
  lid_status?: number | string;
  /** A `CLOUD_STATUS`: how far it has come on its way into the cloud. */
  cloud_status?: number;
}

interface DeviceSystem {
  language?: string;
  weight_unit?: number;
  has_new_update?: Flag;
  probe_scan_notification?: Flag;
  temp_unit?: number;
  /** Hours from Greenwich. */
  timezone?: number;
  auto_dst?: Flag;
  use_24hour_notation?: Flag;
  /** When an oven's light is on. */
  cavity_light_mode?: number;
  wifi_mode?: Flag;
  /** Seconds. */
  sleep_timeout?: number;
}

export interface DeviceNetwork {
  connected?: Flag;
  ssid?: string;
  rssi?: number;
  auth?: number;
  /** Why it isn't on the network, or no longer. */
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

/** Whose a hub is by its own word, and where it sends its alerts. */
export interface HubOwner {
  cognito_id?: string;
  notification_key?: string;
}

/**
 * One appliance, owned or shared. A partial update has the same shape. Appliances and services tell more than is named in these
 * records, and the store keeps it as it came: code that needs one of its members names it here.
 */
export interface DeviceRecord {
  device_id?: string;
  first_connected_at?: string | number | null;

  /** From the catalogue's entry of the model. */
  id?: number;
  category_id?: string;
  name?: string;
  type?: string;
  is_wifi_required?: boolean;
  device_content?: DeviceContent;

  device?: DeviceIdentity;
  is_wifi_connected?: Flag;
  is_bt_connected?: Flag;
  should_bt_reconnect?: Flag;
  should_bt_reconnect_from_disconnect?: Flag;
  is_defer_wifi_onboard?: Flag;
  is_rebooting?: Flag;
  onboarding?: Flag;

  /** Sharing; without a role the user owns the appliance. */
  role?: string;
  shared_device_id?: string;
  owner_cognito_id?: string;

  state?: CookState;
  status?: DeviceStatus;
  system?: DeviceSystem;
  network?: DeviceNetwork;
  audio?: DeviceAudio;
  battery?: DeviceBattery;
  haptic?: { vibration?: Flag; sound?: Flag };
  user?: HubOwner;
  /** The command that a cooker executed last; `status` is 0 when it could. */
  last_command?: { id?: string | number; status?: number };
  /** Those that a cooker keeps itself. */
  favorites?: CookerFavorite[];
  display?: { brightness?: number };
  developer?: { dt_update_interval?: number };
  oven_io?: { door_status?: string | number };
  appliance_session?: ApplianceSession;
  cooking_sessions?: CookingSession[];
  device_state?: string;
  device_error?: number;

  /** Probe addresses. */
  registered_list?: string[];
  docked_list?: string[];
  scanned_probes?: string[];

  /** The guided recipe that the appliance cooks for. */
  recipeId?: string | number;
  guidedId?: string;
  /** A cooker has yet to hear that its recipe is over. */
  isReleaseOwed?: boolean;
  /** The cook for that recipe, as the appliance will report it. */
  sessionId?: SessionId;
  group?: 1;
  manifest?: FirmwareManifest;
  ota_session?: OtaSession;
  /** As the appliance itself tells how its update goes. */
  ota_status?: number | null;
  /** When a hub or an oven made its last report, by its own clock, in seconds. */
  time_stamp?: number;
  /** As the devices service lists it; `device` has the one that counts. */
  manifest_version?: string;
  /** When the app last set fields of it by their names, in ms. */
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
  /** The devices service's id. */
  probe_id?: string;
  /** Whether that service knows the probe; absent until it was asked. */
  is_provisioned?: boolean;
  registered?: Flag;
  /** An oven knows it. */
  is_saved?: Flag;
  is_active?: Flag;
  /** The appliance that has last heard or held it. */
  heardBy?: string;
  /** The hub's dock that the probe rests in; 0 outside. */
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
  /** Seconds since the epoch. */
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

/** What the app keeps beside a thermometer cook (by session id) or a guided recipe (by guided id). */
export interface RecordedDataEntry {
  cookingCategory?: number;
  target_temp?: number;
  remove_temp?: number;
  /** The probe's, when the cook started. */
  internal_temp?: number;
  /** Minutes. */
  resting_time?: number;
  doneness?: string;
  /** How many donenesses the step offered. */
  numDonenessData?: number;
  /** Seconds; 0 when the chosen level has no time of its own. */
  total_time?: number;
  /** Client id of the installation that started the cook; empty while this one has none. */
  startedBy?: string;
  /** When that was, in ms. Its appliance may not have told of the cook yet. */
  sentAt?: number;
  /** The cook began before the cloud knew this installation, and its appliance doesn't know yet whom to alert. */
  isKeyMissing?: boolean;
  historyData?: unknown;
  /** The cook's history entry was sent, by the start or by the worker that follows the cook. */
  isInHistory?: boolean;
  connectivityType?: 'wifi' | 'bluetooth';
  isRemoveTempSet?: boolean;
  isRemoveTempAdjustedChecked?: boolean;
  owedRemoval?: OwedRemoval;
  /** The alerts that its hub has told this phone, by the ids of their rules. */
  heardAlerts?: string[];
  /** When the hub gave the last of them that the phone has told by itself, in ms. */
  toldAlertAt?: number;
  isGraphOpen?: boolean;
  isMultiSelectionOpen?: boolean;
  isInsertionWarningDismissed?: boolean;
  dismissedWifiWarning?: WifiDisconnectionWarningType;
  sensorVisibility?: Record<string, boolean>;
}

/** Where a cook's food is to come off the heat with its new target, which its hub may not know yet. */
interface OwedRemoval {
  /** In °F. The target goes first, and may be refused. */
  targetTemp: number;
  removeTemp: number;
  /** The alert that had called the food before it went back to the heat. */
  afterId?: string;
  /** What is to follow the next call. */
  following?: CookingStateNotification[];
}

/** A cook among a cooker's favourites. */
export interface CookerFavorite extends CookerSettings {
  /** Of 20 characters. */
  id?: string;
}

/** The devices service's records. */
export interface CategoryRecord {
  category_id: string;
  /** "SC" cooker, "ST" thermometer, "SO" mini oven. */
  short_code?: string;
  name?: string;
  /** The address of a picture that is shown in one colour. */
  icon?: string;
}

export interface ModelRecord {
  model_number: string;
  category_id?: string;
  name?: string;
  /** The address of its picture. */
  icon?: string;
  /** The address of its guide, a PDF. */
  user_guide?: string;
}

/** What an alert of this number says, and how it sounds. */
export interface NotificationCategoryRecord {
  notification_category?: number;
  /** Ovens know the category by this name. */
  notification_category_text?: string;
  description?: string;
  display_text?: string;
  short_display_text?: string;
  reminder_time?: number;
  /** May hold "{probe_number}". */
  audio_clips?: string[];
  category_id?: string;
}

/** The onboarding in progress. */
export interface ConnectState extends Partial<PromiseState> {
  deviceId?: string;
  /** The onboarding's first route. */
  route?: string;
}

export interface DeviceSliceState {
  /** By device id. */
  uniqueDevices: DeviceMap;
  /** Probes by their Bluetooth address. */
  accessories: { probes?: ProbeMap };
  /** By session id or guided id. */
  recordedData: Record<string, RecordedDataEntry>;
  /** The app's own profiles, "1" to "4". */
  deviceCategories: Readonly<Record<string, DeviceCategory | undefined>>;
  /** The devices service's, by its ids. */
  categories: Record<string, CategoryRecord>;
  models: Record<string, ModelRecord>;
  /** In the order of their numbers, which may have gaps. */
  notificationCategories: NotificationCategoryRecord[];
  connectState: ConnectState;
  displayedPendingSharedDeviceIds: string[];
  applianceCardOrder: string[];
  showActiveApplianceCardsFirst: boolean;
  cookControlDeviceId?: string;
  /** By their ids, when appliances that the account still has were reset, in ms. */
  owedDeregistrations: Record<string, number>;
  invitations?: object;
  checkForUpdateState?: ApplianceRequest;
  deviceSetBulkState?: PromiseState;
  removeDeviceState?: ApplianceRequest;
  resetDeviceState?: ApplianceRequest;
  featureCompatibilitiesState?: PromiseState<FeatureCompatibility[]>;
}
