/**
 * A recipe document: a whole recipe with the commands for its appliances, in the form that guided cooking and the
 * recipe cards use.
 * - Temperatures are in °F, but in °C if the name ends with `_c`.
 * - Times are in seconds, but in minutes if the name ends with `_minutes`.
 * - `prepTime`, `cookTime` and `totalTime` are durations such as "PT1H30M".
 */
export interface RecipeDocument {
  name: string;
  description?: string;
  /** Addresses of pictures. The first one is the cover. */
  image: string[];
  prepTime?: string;
  cookTime?: string;
  totalTime?: string;
  recipeYield?: string;
  recipeCategory: string[];
  recipeCuisine: string[];
  keywords: string[];
  'torvel:ingredients': RecipeIngredient[];
  'torvel:instructions': RecipeSection[];
  'torvel:equipment': RecipeEquipment[];
  'torvel:nutrition'?: { ai?: { estimated_values?: NutritionValues } };
  'torvel:tips': string[];
  /** Undefined if the document has no AI tips. */
  'torvel:ai'?: { tips?: string[] };
  'torvel:dietary_info'?: { tags: string[]; allergens: string[] };
  'torvel:source_attribution'?: { original_author?: string };
}

export interface RecipeIngredient {
  id: string;
  item: string;
  /** Text as the author wrote it, for example "0.5". */
  amount?: string;
  unit?: string;
  preparation?: string;
  notes?: string;
  optional?: boolean;
}

export interface RecipeEquipment {
  item: string;
}

interface NutritionValues {
  calories?: number;
  protein_g?: number;
  carbohydrates_g?: number;
  fat_g?: number;
  fiber_g?: number;
  sugar_g?: number;
}

export interface RecipeSection {
  section: string;
  steps: RecipeInstructionStep[];
}

export interface RecipeInstructionStep {
  /** Number of the step in the whole recipe, from 1. */
  step_number: number;
  name: string;
  text: string;
  estimated_time_minutes?: number;
  /** Length of the step's timer. Undefined if the step has none. */
  timer_minutes?: number;
  ingredient_ids: string[];
  tips: string[];
  ai?: { tips: string[] };
  appliance_instruction?: ApplianceInstruction;
  probe_instruction?: ProbeInstruction;
  step_instruction?: StepInstruction;
  /** Whether the appliance's cook ends with this step. */
  cooking_session_end?: boolean;
}

export interface FlattenedStep extends RecipeInstructionStep {
  section: string;
}

export interface ApplianceInstruction {
  /** The only known value is "START_COOK". */
  instruction_type?: string;
  /** Prefix of the appliance's model numbers, for example "TV11". */
  device_category?: string;
  /** The oven's function, for example "set_rack_led". */
  function_code?: string;
  appliance_code?: string;
  parameters?: ApplianceParameters;
}

export interface ApplianceParameters {
  /** Number of the cook's last step. */
  final_step?: number;
  cooking_method?: string;

  /** These five fields are for cookers. */
  cooking_time?: number;
  temp_level?: string | number;
  pressure_level?: string;
  release_type?: string;
  preheat?: boolean;

  /** The fields from here on are for ovens. The temperature also applies to the water in a cooker. */
  temperature_f?: number;
  temperature_c?: number;
  duration_minutes?: number;
  time_minutes?: number;
  shade_level?: string | number;
  is_bagel?: boolean;
  is_frozen?: boolean;
  rack_position?: string;
  convection?: boolean;
  keep_warm?: boolean;
}

export interface ProbeInstruction {
  /** Known values are "INSERT_PROBE", "START_COOK", "DISPLAY_COOK_NOTIFICATION" and "DISPLAY_REMOVE_FOOD". */
  instruction_type?: string;
  parameters?: ProbeParameters;
}

export interface ProbeParameters {
  final_step?: number;
  cooking_method?: string;
  target_temp?: number;
  target_temp_f?: number;
  remove_temp?: number;
  remove_temp_f?: number;
  rest_time?: number;
  doneness?: string;
  /** Alerts of a hub's cook on the way to its target temperature. */
  cooking_state_notifications: ProbeAlert[];
  /** Alerts of an oven's cook. */
  notifications: OvenProbeAlert[];
}

export interface ProbeAlert {
  notification_category: string;
  /** When the alert fires, in percent of the way from 70 °F to the target temperature. */
  percent?: number;
}

export interface OvenProbeAlert {
  notification_category: string;
  trigger_temp_f?: number;
}

export interface StepInstruction {
  /** The only known value is "SET_TIMER". */
  instruction_type?: string;
  parameters?: { timer: number[]; notification?: { title?: string; body?: string } };
}
