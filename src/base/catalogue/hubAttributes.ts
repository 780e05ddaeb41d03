/*
 * Describes the fields exchanged with the hub: their ids, encodings and names. For a command, an
 * app field name goes through `commandFieldRenames`, then `TV12NameToAttribute` gives its id and
 * size, and `ATTRIBUTE_DATA` gives its type and the treatment of long text. For received data the
 * path is reversed: the id leads to a hub name in `ATTRIBUTE_DATA`, and the table for that kind of
 * record turns it into the app's name. The tables are joined by plain strings, so a name changed
 * in one must be changed in the others.
 */
import { DataTypeEnum as Type } from './dataTypes';

/** Ids of the hub's attributes, two bytes each. */
export const AttributeEnum = {
  Timestamp: 1,
  IsActive: 2,
  Registered: 3,
  Name: 4,

  ProbeAddress: 16,
  Type: 17,
  HwVersion: 18,
  InternalTemp: 19,
  AmbientTemp: 20,
  ServiceConfig: 21,
  IcTemp: 22,
  Tip1Temp: 23,
  Tip2Temp: 24,
  Tip3Temp: 25,
  Tip4Temp: 26,
  Rssi: 27,
  DockNumber: 28,
  BatteryLevel: 29,
  IsIncompatible: 30,
  Number: 31,
  SerialNumber: 32,
  Size: 33,
  Color: 34,
  FirmwareRevision: 35,
  HardwareRevision: 36,

  SessionId: 64,
  CookingTime: 65,
  EstimatedCookingTime: 66,
  TargetTemp: 67,
  GuidedId: 68,
  RecipeId: 69,
  CookingCategory: 70,
  CookingMethod: 71,
  SessionIcon: 72,
  SessionImage: 73,
  SessionDescription: 74,
  NotificationKey: 75,
  AutoCancel: 76,
  SessionIdleTimeout: 77,
  SessionInternalTemp: 78,
  SessionAmbientTemp: 79,
  RemainingCookingTime: 80,
  TotalElapsedTime: 81,
  OperatingWarning: 82,
  CookingStateNotificationId: 83,
  CookingStateIsRunning: 84,
  RemainingTime: 85,

  NotificationId: 128,
  NotificationCategory: 129,
  NotificationDescription: 130,
  NotificationStepIndex: 131,
  NotificationReminder: 132,
  NotificationTriggerStart: 133,
  NotificationTimer: 134,
  NotificationAudioClips: 135,
  NotificationCondition: 136,
  NotificationEstimatedTime: 137,
  NotificationTriggerCancel: 138,
  IgnoreOnStart: 139,
  NotificationConditionStatus: 140,
  NotificationConditionMetCount: 141,
} as const;
/**
 * Union of all ids, under the same name as the object, so one import serves for both values and
 * types. Because `ATTRIBUTE_DATA` is keyed by this type, a new id doesn't compile until it has a
 * name and an encoding there. The numbers are shared with the hub, so renumbering one would make
 * it refer to another field. They are grouped: probe fields start at 16, cook fields at 64 and
 * alert fields at 128.
 */
export type AttributeEnum = (typeof AttributeEnum)[keyof typeof AttributeEnum];

/**
 * What is needed to address a field in a command. For numbers, booleans and the probe address,
 * `size` must equal the width of the type in `ATTRIBUTE_DATA`. For example, `target_temp` is a
 * 4-byte float, `service_config` a 2-byte integer and `probe_address` a MAC address of 6 bytes.
 * The compiler doesn't compare the two tables, so change both together.
 */
export interface AttributeEntry {
  /**
   * Not every id has such an entry. Readings such as `battery_level`, `rssi` and the tip
   * temperatures appear only in `ATTRIBUTE_DATA`, so they can be decoded but have no entry for
   * writing.
   */
  attribute_id: AttributeEnum;
  /** Length of the value in bytes. 0 if the length varies. */
  size: number;
}

/**
 * Attribute id and size of the fields that the app writes. Texts are sent with their actual length, not with this
 * `size`.
 */
export const TV12NameToAttribute = {
  time_stamp: { attribute_id: AttributeEnum.Timestamp, size: 4 },
  is_active: { attribute_id: AttributeEnum.IsActive, size: 1 },
  registered: { attribute_id: AttributeEnum.Registered, size: 1 },
  probe_address: { attribute_id: AttributeEnum.ProbeAddress, size: 6 },
  type: { attribute_id: AttributeEnum.Type, size: 1 },
  version: { attribute_id: AttributeEnum.HwVersion, size: 1 },
  internal_temp: { attribute_id: AttributeEnum.InternalTemp, size: 4 },
  ambient_temp: { attribute_id: AttributeEnum.AmbientTemp, size: 4 },
  name: { attribute_id: AttributeEnum.Name, size: 12 },
  service_config: { attribute_id: AttributeEnum.ServiceConfig, size: 2 },
  cooking_time: { attribute_id: AttributeEnum.CookingTime, size: 4 },
  estimated_cooking_time: { attribute_id: AttributeEnum.EstimatedCookingTime, size: 4 },
  target_temp: { attribute_id: AttributeEnum.TargetTemp, size: 4 },
  session_id: { attribute_id: AttributeEnum.SessionId, size: 0 },
  guided_id: { attribute_id: AttributeEnum.GuidedId, size: 1 },
  recipe_id: { attribute_id: AttributeEnum.RecipeId, size: 1 },
  cooking_category: { attribute_id: AttributeEnum.CookingCategory, size: 1 },
  cooking_method: { attribute_id: AttributeEnum.CookingMethod, size: 1 },
  session_icon: { attribute_id: AttributeEnum.SessionIcon, size: 0 },
  session_image: { attribute_id: AttributeEnum.SessionImage, size: 0 },
  session_description: { attribute_id: AttributeEnum.SessionDescription, size: 0 },
  notification_key: { attribute_id: AttributeEnum.NotificationKey, size: 0 },
  auto_cancel: { attribute_id: AttributeEnum.AutoCancel, size: 1 },
  session_idle_timeout: { attribute_id: AttributeEnum.SessionIdleTimeout, size: 4 },
  notification_id: { attribute_id: AttributeEnum.NotificationId, size: 0 },
  notification_category: { attribute_id: AttributeEnum.NotificationCategory, size: 1 },
  notification_description: { attribute_id: AttributeEnum.NotificationDescription, size: 0 },
  notification_step_index: { attribute_id: AttributeEnum.NotificationStepIndex, size: 1 },
  notification_reminder: { attribute_id: AttributeEnum.NotificationReminder, size: 4 },
  notification_trigger_start: { attribute_id: AttributeEnum.NotificationTriggerStart, size: 4 },
  notification_timer: { attribute_id: AttributeEnum.NotificationTimer, size: 4 },
  notification_audio_clips: { attribute_id: AttributeEnum.NotificationAudioClips, size: 0 },
  notification_condition: { attribute_id: AttributeEnum.NotificationCondition, size: 0 },
  notification_estimated_time: { attribute_id: AttributeEnum.NotificationEstimatedTime, size: 4 },
  notification_trigger_cancel: { attribute_id: AttributeEnum.NotificationTriggerCancel, size: 4 },
  ignore_on_start: { attribute_id: AttributeEnum.IgnoreOnStart, size: 1 },
  notification_condition_status: { attribute_id: AttributeEnum.NotificationConditionStatus, size: 1 },
  notification_condition_met_count: { attribute_id: AttributeEnum.NotificationConditionMetCount, size: 4 },
} as const satisfies Record<string, AttributeEntry>;

/**
 * How one attribute is named and encoded. `whenTooLong` matters only for texts, since other types
 * have a fixed width. A length byte counts to 255, so with 300 bytes a `session_description` is
 * cut, a `session_icon` is left out and a `session_id` has the command rejected. Cutting suits
 * text that people read. It would break an image reference or JSON, so those are left out or
 * rejected. `notification_condition` has no setting here, because an alert without its condition
 * would be a different alert.
 */
export interface AttributeData {
  /**
   * The hub's name, before any renaming. It can differ from the name of the id: `HwVersion` is
   * called `version`, while `hw_version` belongs to `HardwareRevision`. Where the field can be
   * written, this is also its key in `TV12NameToAttribute`.
   */
  name: string;
  /**
   * The number of this type is also the type byte of the record, so it must be one of those below
   * 256. It sets the range of values too: an UnsignedChar holds 0 to 255, so a larger step index
   * or dock number can't be represented. `rssi` is signed because signal strengths are normally
   * negative.
   */
  type: Type;
  /**
   * What to do with a text that is too long for its length byte. By default the command is rejected, because a
   * shortened id would refer to something else.
   */
  whenTooLong?: 'cut' | 'leaveOut';
}

/**
 * Keyed by id, for reading and writing. Id 67, for example, is `target_temp`, a SingleFloat. The
 * type promises an entry for every known id, but a number received from a hub isn't checked by the
 * compiler: an id that isn't listed gives undefined at run time, so check the result before using
 * it.
 */
export const ATTRIBUTE_DATA: Readonly<Record<AttributeEnum, AttributeData>> = {
  [AttributeEnum.Timestamp]: { name: 'time_stamp', type: Type.UnsignedInt32 },
  [AttributeEnum.IsActive]: { name: 'is_active', type: Type.Boolean },
  [AttributeEnum.Registered]: { name: 'registered', type: Type.Boolean },
  [AttributeEnum.Name]: { name: 'name', type: Type.String, whenTooLong: 'cut' },

  [AttributeEnum.ProbeAddress]: { name: 'probe_address', type: Type.MacAddress },
  [AttributeEnum.Type]: { name: 'type', type: Type.UnsignedChar },
  [AttributeEnum.HwVersion]: { name: 'version', type: Type.UnsignedChar },
  [AttributeEnum.InternalTemp]: { name: 'internal_temp', type: Type.SingleFloat },
  [AttributeEnum.AmbientTemp]: { name: 'ambient_temp', type: Type.SingleFloat },
  [AttributeEnum.ServiceConfig]: { name: 'service_config', type: Type.UnsignedInt16 },
  [AttributeEnum.IcTemp]: { name: 'ic_temp', type: Type.SingleFloat },
  [AttributeEnum.Tip1Temp]: { name: 'tip1_temp', type: Type.SingleFloat },
  [AttributeEnum.Tip2Temp]: { name: 'tip2_temp', type: Type.SingleFloat },
  [AttributeEnum.Tip3Temp]: { name: 'tip3_temp', type: Type.SingleFloat },
  [AttributeEnum.Tip4Temp]: { name: 'tip4_temp', type: Type.SingleFloat },
  [AttributeEnum.Rssi]: { name: 'rssi', type: Type.SignedChar },
  [AttributeEnum.DockNumber]: { name: 'dock_number', type: Type.UnsignedChar },
  [AttributeEnum.BatteryLevel]: { name: 'battery_level', type: Type.UnsignedChar },
  [AttributeEnum.IsIncompatible]: { name: 'is_incompatible', type: Type.Boolean },
  [AttributeEnum.Number]: { name: 'number', type: Type.UnsignedChar },
  [AttributeEnum.SerialNumber]: { name: 'serial_number', type: Type.String, whenTooLong: 'leaveOut' },
  [AttributeEnum.Size]: { name: 'size', type: Type.String, whenTooLong: 'leaveOut' },
  [AttributeEnum.Color]: { name: 'color', type: Type.String, whenTooLong: 'leaveOut' },
  [AttributeEnum.FirmwareRevision]: { name: 'fw_version', type: Type.String, whenTooLong: 'leaveOut' },
  [AttributeEnum.HardwareRevision]: { name: 'hw_version', type: Type.String, whenTooLong: 'leaveOut' },

  [AttributeEnum.SessionId]: { name: 'session_id', type: Type.String },
  [AttributeEnum.CookingTime]: { name: 'cooking_time', type: Type.UnsignedInt32 },
  [AttributeEnum.EstimatedCookingTime]: { name: 'estimated_cooking_time', type: Type.UnsignedInt32 },
  [AttributeEnum.TargetTemp]: { name: 'target_temp', type: Type.SingleFloat },
  [AttributeEnum.GuidedId]: { name: 'guided_id', type: Type.String },
  [AttributeEnum.RecipeId]: { name: 'recipe_id', type: Type.String },
  [AttributeEnum.CookingCategory]: { name: 'cooking_category', type: Type.UnsignedChar },
  [AttributeEnum.CookingMethod]: { name: 'cooking_method', type: Type.UnsignedChar },
  [AttributeEnum.SessionIcon]: { name: 'session_icon', type: Type.String, whenTooLong: 'leaveOut' },
  [AttributeEnum.SessionImage]: { name: 'session_image', type: Type.String, whenTooLong: 'leaveOut' },
  [AttributeEnum.SessionDescription]: { name: 'session_description', type: Type.String, whenTooLong: 'cut' },
  [AttributeEnum.NotificationKey]: { name: 'notification_key', type: Type.String },
  [AttributeEnum.AutoCancel]: { name: 'auto_cancel', type: Type.Boolean },
  [AttributeEnum.SessionIdleTimeout]: { name: 'session_idle_timeout', type: Type.UnsignedInt32 },
  [AttributeEnum.SessionInternalTemp]: { name: 'session_internal_temp', type: Type.SingleFloat },
  [AttributeEnum.SessionAmbientTemp]: { name: 'session_ambient_temp', type: Type.SingleFloat },
  [AttributeEnum.RemainingCookingTime]: { name: 'remaining_cooking_time', type: Type.UnsignedInt32 },
  [AttributeEnum.TotalElapsedTime]: { name: 'total_elapsed_time', type: Type.UnsignedInt32 },
  [AttributeEnum.OperatingWarning]: { name: 'operating_warning', type: Type.UnsignedChar },
  [AttributeEnum.CookingStateNotificationId]: { name: 'cooking_state_notification_id', type: Type.String },
  [AttributeEnum.CookingStateIsRunning]: { name: 'cooking_state_is_running', type: Type.Boolean },
  [AttributeEnum.RemainingTime]: { name: 'remaining_time', type: Type.UnsignedInt32 },

  [AttributeEnum.NotificationId]: { name: 'notification_id', type: Type.String },
  [AttributeEnum.NotificationCategory]: { name: 'notification_category', type: Type.UnsignedChar },
  [AttributeEnum.NotificationDescription]: {
    name: 'notification_description',
    type: Type.String,
    whenTooLong: 'cut',
  },
  [AttributeEnum.NotificationStepIndex]: { name: 'notification_step_index', type: Type.UnsignedChar },
  [AttributeEnum.NotificationReminder]: { name: 'notification_reminder', type: Type.UnsignedInt32 },
  [AttributeEnum.NotificationTriggerStart]: { name: 'notification_trigger_start', type: Type.UnsignedInt32 },
  [AttributeEnum.NotificationTimer]: { name: 'notification_timer', type: Type.UnsignedInt32 },
  // Leave out audio clips that are too long: an alert without the hub's voice is better than no alert.
  [AttributeEnum.NotificationAudioClips]: {
    name: 'notification_audio_clips',
    type: Type.JSONString,
    whenTooLong: 'leaveOut',
  },
  [AttributeEnum.NotificationCondition]: { name: 'notification_condition', type: Type.JSONString },
  [AttributeEnum.NotificationEstimatedTime]: {
    name: 'notification_estimated_time',
    type: Type.UnsignedInt32,
  },
  [AttributeEnum.NotificationTriggerCancel]: {
    name: 'notification_trigger_cancel',
    type: Type.UnsignedInt32,
  },
  [AttributeEnum.IgnoreOnStart]: { name: 'ignore_on_start', type: Type.Boolean },
  [AttributeEnum.NotificationConditionStatus]: { name: 'notification_condition_status', type: Type.Boolean },
  [AttributeEnum.NotificationConditionMetCount]: {
    name: 'notification_condition_met_count',
    type: Type.UnsignedInt32,
  },
};

/** Tables that convert the hub's field names to the app's, one for each kind of record. */
export const probeFieldRenames = { probe_address: 'address' } as const;

/**
 * For records of cooks. Each kind of record needs its own table because names collide once the
 * prefix is gone: the cook's `session_ambient_temp` becomes `ambient_temp`, which is also the
 * hub's name for the probe's own reading. `commandFieldRenames` doesn't reverse this table
 * completely. There, `description` becomes `notification_description`, so a command that describes
 * a cook has to use `session_description` itself.
 */
export const sessionFieldRenames = {
  session_ambient_temp: 'ambient_temp',
  session_internal_temp: 'internal_temp',
  session_image: 'image',
  session_description: 'description',
  session_icon: 'icon',
} as const;

/**
 * For records of alerts. Id 133, for example, is decoded as `notification_trigger_start` and ends
 * up as `trigger_start`. `commandFieldRenames` holds the reverse of most entries, and those pairs
 * must stay in step, or a rule read from the hub couldn't be written back under the same names.
 * `condition_status`, `condition_met_count` and `is_running` have no reverse entry there. Names
 * such as `notification_id` and `ignore_on_start` aren't listed, so they have no separate app
 * name.
 */
export const alertRuleFieldRenames = {
  notification_description: 'description',
  notification_audio_clips: 'audio_clips',
  notification_timer: 'timer',
  notification_condition: 'condition',
  notification_condition_status: 'condition_status',
  notification_reminder: 'reminder',
  notification_estimated_time: 'estimated_time',
  notification_step_index: 'step_index',
  notification_trigger_start: 'trigger_start',
  notification_trigger_cancel: 'trigger_cancel',
  notification_condition_met_count: 'condition_met_count',
  cooking_state_is_running: 'is_running',
} as const;

/** Converts the app's field names to the hub's in commands. */
export const commandFieldRenames = {
  address: 'probe_address',
  condition: 'notification_condition',
  audio_clips: 'notification_audio_clips',
  timer: 'notification_timer',
  trigger_start: 'notification_trigger_start',
  trigger_cancel: 'notification_trigger_cancel',
  reminder: 'notification_reminder',
  step_index: 'notification_step_index',
  description: 'notification_description',
  estimated_time: 'notification_estimated_time',
  image: 'session_image',
  icon: 'session_icon',
} as const;
