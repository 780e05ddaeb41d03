/**
 * A recipe document as the player and the cards use it. Members in °F, but `…_c` in °C; `…_minutes` in minutes, other
 * times in seconds; `prepTime`, `cookTime` and `totalTime` are durations such as "PT1H30M".
 */
export interface RecipeDocument {
  name: string;
  description?: string;
  /** Addresses of pictures; the first is the cover. */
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
  /** Without tips of its own it has no such member. */
  'torvel:ai'?: { tips?: string[] };
  'torvel:dietary_info'?: { tags: string[]; allergens: string[] };
  'torvel:source_attribution'?: { original_author?: string };
}

export interface RecipeIngredient {
  id: string;
  item: string;
  /** As it was written. */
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
  /** Counts from 1 through the whole recipe. */
  step_number: number;
  name: string;
  text: string;
  estimated_time_minutes?: number;
  /** The step has a timer of this length. */
  timer_minutes?: number;
  ingredient_ids: string[];
  tips: string[];
  ai?: { tips: string[] };
  appliance_instruction?: ApplianceInstruction;
  probe_instruction?: ProbeInstruction;
  step_instruction?: StepInstruction;
  /** The appliance's cook ends with this step. */
  cooking_session_end?: boolean;
}

/** A step with its section's name. */
export interface FlattenedStep extends RecipeInstructionStep {
  section: string;
}

export interface ApplianceInstruction {
  /** "START_COOK" */
  instruction_type?: string;
  /** How the appliance's model numbers begin: "TV11" for instance. */
  device_category?: string;
  /** What the oven does. */
  function_code?: string;
  appliance_code?: string;
  parameters?: ApplianceParameters;
}

export interface ApplianceParameters {
  /** The last step of the cook. */
  final_step?: number;
  cooking_method?: string;

  /** Cooker. */
  cooking_time?: number;
  temp_level?: string | number;
  pressure_level?: string;
  release_type?: string;
  preheat?: boolean;

  /** Oven; of the cooker's water, too. */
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
  /** "INSERT_PROBE", "START_COOK", "DISPLAY_COOK_NOTIFICATION" or "DISPLAY_REMOVE_FOOD" */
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
  /** Alerts of a hub's cook, on the way to its target. */
  cooking_state_notifications: ProbeAlert[];
  /** Alerts of an oven's cook. */
  notifications: OvenProbeAlert[];
}

export interface ProbeAlert {
  notification_category: string;
  /** Of the way from 70 °F to the target. */
  percent?: number;
}

export interface OvenProbeAlert {
  notification_category: string;
  trigger_temp_f?: number;
}

export interface StepInstruction {
  /** "SET_TIMER" */
  instruction_type?: string;
  parameters?: { timer: number[]; notification?: { title?: string; body?: string } };
}
