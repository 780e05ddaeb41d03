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
 * One cooking function of an oven's cook, such as roasting. Temperatures are always in °F and times in seconds. Only
 * the settings that `cookingFunctions` lists for the method are set.
 */
export interface OvenCookMethod {
  method_id: string;
  cooking_method: CookingMethod;
  /** Only for reheating. */
  cooking_preset?: ReheatPresets;
  cooking_time?: number;
  target_cavity_temp?: number;
  /** Used instead of a temperature. */
  temp_level?: TempLevel;
  fan_speed?: FanSpeed;
  shade_level?: ShadeLevel;
  is_frozen?: boolean;
  is_bagel?: boolean;
  rack_position?: RackPosition;
  rack_accessories?: readonly RackAccessory[];
  /** Temperature of the food at which the second cooking function replaces the first one. */
  transition_temp?: number;
  /** Whether the second cooking function starts automatically. */
  auto_start?: boolean;
  /** The following fields come from presets. They are lost when defaults are added. */
  adaptive_cooking_times?: unknown;
  adjust_in_seconds?: boolean;
  heater_profile?: unknown;
  setting?: unknown;
  cooking_state_notifications?: CookingStateNotification[];
}

export interface OvenCookProbe {
  target_temp?: number;
  /** Temperature at which the food comes off the heat. Not above the target. */
  remove_temp?: number;
  /** Set only when a cook starts with the probe. */
  probe_address?: string;
  estimated_cooking_time?: number;
}

/** Settings of an oven's cook. It has one cooking function, or two that run one after the other. */
export interface OvenCookSettings<Method = OvenCookMethod> {
  cooking_methods: readonly Method[];
  /** Undefined if the last cooking function doesn't support keeping the food warm. */
  keep_warm?: boolean;
  /** Settings for a probe. They apply only if the cook starts with a probe's address. */
  probe?: OvenCookProbe;
  /** Resting time after a cook with a probe. 0 for none. */
  rest_time?: number;
}

/** The user's choices for a cooking function. `getDefaultCookSettings` adds the missing settings. */
export type ChosenMethod = Pick<OvenCookMethod, 'cooking_method'> & Partial<OvenCookMethod>;
export type ChosenCookSettings = OvenCookSettings<ChosenMethod>;

/** A change that a settings view passes to its screen, which keeps the state. */
export interface CookSettingsChange {
  /** Contains only the changed fields. */
  updates: Partial<ChosenCookSettings> & Partial<OvenCookMethod>;
  /** Index of the cooking function to change. Undefined for fields of the whole cook. */
  actionIndex?: number;
}

export type OnSettingsChange = (change: CookSettingsChange) => void;

/** Data that starts a cook. */
export interface OvenCookPayload extends OvenCookSettings {
  type: 'MANUAL' | 'PRESET';
  /** Only for presets: path in the preset tree, name and icon. */
  path?: string;
  name?: string;
  icon?: string;
}
