import type {
  CookingMethod,
  FanSpeed,
  RackAccessory,
  RackPosition,
  TempLevel,
} from '@/base/catalogue/ovenCodes';
import type { PromiseState } from '@/state/access/promiseState';
import type { CookingStateNotification } from '@/state/device/cookReports';

/** The calculator service's trees, by the appliances they are for. */
export const CalculatorTypeCalculatorTypeEnum = { Asc: 'ASC', Ast: 'AST', Aso: 'ASO' } as const;
export type CalculatorTreeType =
  (typeof CalculatorTypeCalculatorTypeEnum)[keyof typeof CalculatorTypeCalculatorTypeEnum];

/** What the calculator service offers for one appliance category. */
export interface CalculatorType {
  device_category_id: string;
  calculator_type: CalculatorTreeType;
  type?: string;
  /** Only the first is in use. */
  versions?: CalculatorTreeVersion[];
}

export interface CalculatorTreeVersion {
  calculator_type: CalculatorTreeType;
  version: string;
  /** The root of the tree by node id. */
  node_id?: string;
  /** The whole tree by path, as a compressed file. */
  tree_url?: string;
  tree_quick_picks?: string[];
}

/** A node of a preset tree. Its children are named by path or by node id, as the tree itself is. */
export interface CalculatorAppTree {
  node_id: string;
  path?: string;
  name: string;
  icon?: string;
  display_text?: string;
  node_type?: 'root' | 'internal' | 'external';
  section_key?: string;
  section_name?: string;
  section_type?: 'regular' | 'carousel';
  /** Its choices have an `info_description`. */
  section_has_info?: boolean;
  children?: string[];
  ancestors?: CalculatorAppTree[];
  version?: string;
  calculator_type?: CalculatorTreeType;
  data?: CalculatorNodeData;
}

export interface CalculatorNodeData {
  /** The preset itself; only a leaf has one. Which form it has depends on the tree. */
  results?: AppTreeResultsV2 & CalculatorNodeResult;
  /** Leads on to the presets of another appliance category. */
  device_category_id?: string;
  description?: string;
  info_description?: string;
  /** Seconds. */
  time_range?: { min: number; max: number };
  is_chef_pick?: boolean;
  is_usda_approved?: boolean;
  image?: string;
  /** Fahrenheit. */
  target_temp?: number;
  temp_based_only?: boolean;
  is_indirect_heat?: boolean;
  /** A thickness or a weight; two numbers are a range. */
  measurement?: { unit: string; value: number[] };
  /** Grams. */
  scale_amount?: { min: number; max: number };
}

export type CalculatorNodes = Record<string, CalculatorAppTree>;

/** A preset of a tree by path. */
export interface AppTreeResultsV2 {
  name?: string;
  /** The file name of a preset icon. */
  icon?: string;
  cook_settings?: ThermometerPresetSettings | ToafPresetSettings;
  pre_cook_instructions?: PresetInstruction[];
  reminder?: { type: 'safety_alert' | 'tip'; image?: string; description?: string };
}

/** What is done before the cook. */
interface PresetInstruction {
  title: string;
  description: string;
  /** An address, or the pattern of one with "{size}" and "{theme}" for a moving picture. */
  image?: string;
  /** Only with a probe. */
  is_thermometer?: boolean;
}

/** A rule as presets hold it: without an id, and its condition may be a formula, "expr(remove_temp - 5)". */
export type AlertRuleTemplate = Partial<CookingStateNotification>;

/** What a probe cooks by. Temperatures are in Fahrenheit and times in seconds; what else it holds goes to the hub. */
export interface ThermometerPresetSettings {
  target_temp?: number;
  remove_temp?: number;
  rest_time?: number;
  estimated_cooking_time?: number;
  cooking_state_notifications?: AlertRuleTemplate[];
  [field: string]: unknown;
}

/** What a mini oven cooks by, in one or two functions. */
export interface ToafPresetSettings {
  cooking_methods?: ToafPresetMethod[];
  keep_warm?: boolean;
  rest_time?: number;
  /** With a target a probe steers the cook. */
  temp_based?: { target_temp?: number };
}

export interface ToafPresetMethod {
  cooking_method: CookingMethod;
  auto_start?: boolean;
  target_cavity_temp?: number;
  /** Instead of a temperature. */
  temp_level?: TempLevel;
  fan_speed?: FanSpeed;
  rack_accessories?: RackAccessory[];
  rack_position?: RackPosition;
  time_based?: {
    cooking_time?: number;
    adaptive_cooking_times?: unknown;
    adjust_in_seconds?: boolean;
    heater_profile?: unknown;
    /** Toast has its shades here. */
    setting?: { shade_level?: { enum?: ToastShade[] }; [name: string]: unknown };
    shade_level?: number;
    is_frozen?: boolean;
    cooking_state_notifications?: AlertRuleTemplate[];
  };
  temp_based?: {
    remove_temp?: number;
    estimated_cooking_time?: number;
    cooking_state_notifications?: AlertRuleTemplate[];
  };
}

interface ToastShade {
  image?: string;
  frozen_offset?: number;
  [field: string]: unknown;
}

/** A preset of a tree by node id. */
export interface CalculatorNodeResult {
  /** Its name and icon, and a value for each of the calculator's result options. */
  result_options?: Record<string, unknown> & { name?: string; icon?: string };
  notifications?: AlertRuleTemplate[];
  /** Before the cook; `weight` is in grams. */
  steps?: { description: string; image?: string; data?: { weight?: number; is_indirect_heat?: boolean } }[];
  tip?: string;
}

/** How one value of a cooker's preset is shown and sent. */
export interface CalculatorResultOption {
  name: string;
  title?: string;
  result_type?: 'display' | 'send';
  value_type?: 'time' | 'temp' | 'send_value';
  send_key?: string;
  data?: Record<string, unknown>;
  subresults?: CalculatorResultOption[];
  info_title?: string;
  info_description?: string;
}

export interface CalculatorSearchHit {
  _id: string;
  _source: CalculatorAppTree;
  /** The names with the matched parts in "<em>" tags. */
  highlight?: { name?: string[]; 'ancestors.name'?: string[] };
}

export interface CalculatorSearchResponse {
  hits?: { hits: CalculatorSearchHit[] };
  suggest_options?: { text: string }[];
}

/** Empty before the first request. */
type RequestState<Data> = Partial<PromiseState<Data>>;

/** How the latest load of a category's presets went, or goes. */
export type CategoryLoad = Pick<PromiseState<never>, 'loading' | 'error'>;

export interface CalculatorSliceState {
  /** By node id. */
  calculatorNodes: CalculatorNodes;
  /** By appliance category id, then by path. */
  calculatorNodesByPath: Record<string, CalculatorNodes>;
  /** By appliance category id. */
  calculatorTypeState: RequestState<Record<string, CalculatorType>>;
  calculatorSearchState: RequestState<CalculatorSearchResponse>;
  /** By calculator type. */
  resultOptionsState: RequestState<Record<string, CalculatorResultOption[]>>;
  /** By appliance category id, the newest first. */
  searchHistories: Record<string, string[]>;
  loadingCalculatorNodes: boolean;
  /** Also true before the first load, so that a screen starts with its loading state. */
  loadingData: boolean;
  /** Of the latest load that failed, whichever category's. */
  error: PromiseState['error'];
  /** By appliance category id. */
  categoryLoads: Record<string, CategoryLoad>;
  /** The start of thermometer cooks from a preset. */
  calculatorSetState: RequestState<object>;
  /** The prompts that the user has switched off, by name. */
  promptsDoNotShowAgain: Record<string, boolean>;
}
