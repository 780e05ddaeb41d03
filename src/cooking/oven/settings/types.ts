import type {
  CookingMethod,
  FanSpeed,
  RackAccessory,
  RackPosition,
  ReheatPresets,
  ShadeLevel,
  TempLevel,
} from '@/base/catalogue/ovenCodes';
import type { CookingStateNotification } from '@/state/device/cookReports';

/**
 * One function of an oven's cook. Temperatures are in °F and times in seconds, whatever the person reads. A function has only the
 * settings that its row of `cookingFunctions` names.
 */
export interface OvenCookMethod {
  method_id: string;
  cooking_method: CookingMethod;
  /** Of a reheat. */
  cooking_preset?: ReheatPresets;
  cooking_time?: number;
  target_cavity_temp?: number;
  /** Instead of a temperature. */
  temp_level?: TempLevel;
  fan_speed?: FanSpeed;
  shade_level?: ShadeLevel;
  is_frozen?: boolean;
  is_bagel?: boolean;
  rack_position?: RackPosition;
  rack_accessories?: readonly RackAccessory[];
  /** What the probe shows when the first of two functions makes way for the second. */
  transition_temp?: number;
  /** Whether the second of two functions starts by itself. */
  auto_start?: boolean;
  /** The next fields come from presets; a record that is filled in anew loses them. */
  adaptive_cooking_times?: unknown;
  adjust_in_seconds?: boolean;
  heater_profile?: unknown;
  setting?: unknown;
  cooking_state_notifications?: CookingStateNotification[];
}

export interface OvenCookProbe {
  target_temp?: number;
  /** Not above the target. */
  remove_temp?: number;
  /** Once a cook is started with it. */
  probe_address?: string;
  estimated_cooking_time?: number;
}

/** The settings of an oven's cook: one function, or two that run one after the other. */
export interface OvenCookSettings<Method = OvenCookMethod> {
  cooking_methods: readonly Method[];
  /** Missing where the last function offers none. */
  keep_warm?: boolean;
  /** What a probe would be told. It steers the cook only when the cook is started with its address. */
  probe?: OvenCookProbe;
  /** After a probe's cook; 0 for none. */
  rest_time?: number;
}

/** What a person chose of a function; `getDefaultCookSettings` fills in the rest. */
export type ChosenMethod = Pick<OvenCookMethod, 'cooking_method'> & Partial<OvenCookMethod>;
export type ChosenCookSettings = OvenCookSettings<ChosenMethod>;

/** What a settings view tells the screen that holds the record. */
export interface CookSettingsChange {
  /** Only the fields to set. */
  updates: Partial<ChosenCookSettings> & Partial<OvenCookMethod>;
  /** The function whose fields these are; none for those of the whole cook. */
  actionIndex?: number;
}

export type OnSettingsChange = (change: CookSettingsChange) => void;

/** What a cook is started with. */
export interface OvenCookPayload extends OvenCookSettings {
  type: 'MANUAL' | 'PRESET';
  /** Of a preset: its place in the tree, and how it is called and drawn. */
  path?: string;
  name?: string;
  icon?: string;
}
