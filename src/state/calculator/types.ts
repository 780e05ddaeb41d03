import type {
  CookingMethod,
  FanSpeed,
  RackAccessory,
  RackPosition,
  TempLevel,
} from '@/base/catalogue/ovenCodes';
import type { PromiseState } from '@/state/access/promiseState';
import type { CookingStateNotification } from '@/state/device/cookReports';

/** The calculator service's preset trees: `Asc` for cookers, `Ast` for thermometers, `Aso` for ovens. */
export const CalculatorTypeCalculatorTypeEnum = { Asc: 'ASC', Ast: 'AST', Aso: 'ASO' } as const;
export type CalculatorTreeType =
  (typeof CalculatorTypeCalculatorTypeEnum)[keyof typeof CalculatorTypeCalculatorTypeEnum];

/** The preset trees that the calculator service offers for one appliance category. */
export interface CalculatorType {
  device_category_id: string;
  calculator_type: CalculatorTreeType;
  type?: string;
  /** Only the first version is used. */
  versions?: CalculatorTreeVersion[];
}

export interface CalculatorTreeVersion {
  calculator_type: CalculatorTreeType;
  version: string;
  /** Id of the root node, for a tree that is loaded by node id. */
  node_id?: string;
  /** Address of a compressed file that contains the whole tree by path. */
  tree_url?: string;
  tree_quick_picks?: string[];
}

/** A node of a preset tree. `children` are paths or node ids, depending on how the tree is keyed. */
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
  /** Whether the nodes of the section have an `info_description`. */
  section_has_info?: boolean;
  children?: string[];
  ancestors?: CalculatorAppTree[];
  version?: string;
  calculator_type?: CalculatorTreeType;
  data?: CalculatorNodeData;
}

export interface CalculatorNodeData {
  /**
   * The preset itself. Only nodes without children have one. Trees by path use `AppTreeResultsV2`, trees by node id
   * `CalculatorNodeResult`.
   */
  results?: AppTreeResultsV2 & CalculatorNodeResult;
  /** Set if the node links to the presets of another appliance category, which has this id. */
  device_category_id?: string;
  description?: string;
  info_description?: string;
  /** In seconds. */
  time_range?: { min: number; max: number };
  is_chef_pick?: boolean;
  is_usda_approved?: boolean;
  image?: string;
  /** In °F. */
  target_temp?: number;
  temp_based_only?: boolean;
  is_indirect_heat?: boolean;
  /** A thickness or a weight; two numbers are a range. */
  measurement?: { unit: string; value: number[] };
  /** In grams. */
  scale_amount?: { min: number; max: number };
}

export type CalculatorNodes = Record<string, CalculatorAppTree>;

/** A preset in a tree that is keyed by path. */
export interface AppTreeResultsV2 {
  name?: string;
  /** The file name of a preset icon. */
  icon?: string;
  cook_settings?: ThermometerPresetSettings | ToafPresetSettings;
  pre_cook_instructions?: PresetInstruction[];
  reminder?: { type: 'safety_alert' | 'tip'; image?: string; description?: string };
}

/** A preparation step before the cook. */
interface PresetInstruction {
  title: string;
  description: string;
  /** Address of a picture. For an animation, a template with "{size}" and "{theme}". */
  image?: string;
  /** Only shown for cooks with a probe. */
  is_thermometer?: boolean;
}

/** An alert rule in a preset. It has no id yet, and its condition may be a formula such as "expr(remove_temp - 5)". */
export type AlertRuleTemplate = Partial<CookingStateNotification>;

/** Settings of a probe's cook. Temperatures are in °F, times in seconds. Other fields are sent to the hub. */
export interface ThermometerPresetSettings {
  target_temp?: number;
  remove_temp?: number;
  rest_time?: number;
  estimated_cooking_time?: number;
  cooking_state_notifications?: AlertRuleTemplate[];
  [field: string]: unknown;
}

/** Settings of an oven's cook, which uses one or two cooking functions. */
export interface ToafPresetSettings {
  cooking_methods?: ToafPresetMethod[];
  keep_warm?: boolean;
  rest_time?: number;
  /** If a target is set, a probe controls the cook. */
  temp_based?: { target_temp?: number };
}

export interface ToafPresetMethod {
  cooking_method: CookingMethod;
  auto_start?: boolean;
  target_cavity_temp?: number;
  /** Used instead of `target_cavity_temp`. */
  temp_level?: TempLevel;
  fan_speed?: FanSpeed;
  rack_accessories?: RackAccessory[];
  rack_position?: RackPosition;
  time_based?: {
    cooking_time?: number;
    adaptive_cooking_times?: unknown;
    adjust_in_seconds?: boolean;
    heater_profile?: unknown;
    /** For toast: the levels of browning that the user can choose from. */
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

/** A preset in a tree that is keyed by node id. */
export interface CalculatorNodeResult {
  /** The preset's name and icon, and a value for each of the calculator's result options. */
  result_options?: Record<string, unknown> & { name?: string; icon?: string };
  notifications?: AlertRuleTemplate[];
  /** Preparation steps before the cook. `weight` is in grams. */
  steps?: { description: string; image?: string; data?: { weight?: number; is_indirect_heat?: boolean } }[];
  tip?: string;
}

/** Describes how one value of a cooker's preset is shown and sent. */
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
  /** The names of the found node and of its ancestors. The parts that match the search are in "<em>" tags. */
  highlight?: { name?: string[]; 'ancestors.name'?: string[] };
}

export interface CalculatorSearchResponse {
  hits?: { hits: CalculatorSearchHit[] };
  suggest_options?: { text: string }[];
}

/** Empty before the first request. */
type RequestState<Data> = Partial<PromiseState<Data>>;

export type CategoryLoad = Pick<PromiseState<never>, 'loading' | 'error'>;

export interface CalculatorSliceState {
  /** Keyed by node id. */
  calculatorNodes: CalculatorNodes;
  /** Keyed by appliance category id, then by path. */
  calculatorNodesByPath: Record<string, CalculatorNodes>;
  /** Keyed by appliance category id. */
  calculatorTypeState: RequestState<Record<string, CalculatorType>>;
  calculatorSearchState: RequestState<CalculatorSearchResponse>;
  /** Keyed by calculator type. */
  resultOptionsState: RequestState<Record<string, CalculatorResultOption[]>>;
  /** Recent searches, keyed by appliance category id. The newest comes first. */
  searchHistories: Record<string, string[]>;
  loadingCalculatorNodes: boolean;
  /** Also true before the first load, so that a screen starts with its loading state. */
  loadingData: boolean;
  /** Error of the latest failed load, of any category. */
  error: PromiseState['error'];
  /** Keyed by appliance category id. */
  categoryLoads: Record<string, CategoryLoad>;
  /** State of the latest attempt to start thermometer cooks from a preset. */
  calculatorSetState: RequestState<object>;
  /** Whether the user has chosen not to see a prompt again, keyed by the prompt's name. */
  promptsDoNotShowAgain: Record<string, boolean>;
}
