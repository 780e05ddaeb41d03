import type { NotificationCondition } from '@/state/device/cookReports';

/** The recipes service sends the cooker's settings as numbers or as texts. */
type NumberOrText = number | string;

/** A doneness that a recipe offers. Temperatures are in °F. */
export interface RecipeDoneness {
  doneness?: string;
  name?: string;
  /** Address of the picture. */
  image?: string;
  is_chef_pick?: boolean;
  is_usda_approved?: boolean;
  target_temp?: number;
  remove_temp?: number;
  /** Duration of the cook with this doneness, in seconds. */
  total_time?: number;
}

/** Settings of a recipe's commands. Each command uses some of them. Times are in seconds, temperatures in °F. */
export interface CommandProperties {
  /** A number for cookers, a name for ovens. */
  cooking_method?: NumberOrText;
  cooking_time?: NumberOrText;
  pres_level?: NumberOrText;
  pres_release?: NumberOrText;
  estimated_build_pressure_time?: NumberOrText;

  /** Only set for optional timers. */
  timer_nr?: number;
  /** Index of the timer in the step's text. 0 is the main timer. */
  inTextTimerIndex?: number;

  /** Names of the probe's readings to record. */
  probe_data?: string[];
  doneness_list?: RecipeDoneness[];

  notification_category?: NumberOrText;
  description?: string;
  /** The limits may be formulas such as "expr(target_temp - 5)". */
  condition?: NotificationCondition;
  estimated_time?: number;
  /** Position of the alert on the probe's dial, in percent. */
  percent?: number;
  min_ambient_temp?: number;
  max_ambient_temp?: number;
  /** Time for which the food rests. */
  timer?: number;

  /** Id of an oven function. Timers and conditions refer to it. */
  cooking_func_id?: string;
  target_cavity_temp?: number;
  temp_level?: NumberOrText;
  fan_speed?: NumberOrText;
  rack_position?: NumberOrText;

  timer_id?: string;
  duration?: number;
  /** Time that one press adds to a timer or removes from it. */
  adjustable_time?: number;
  timer_properties?: { auto_start?: boolean; adjustable?: boolean };
  audio_clips?: unknown;

  /** Only set if the command was missed at its own step and is run later: index of that step. */
  index?: number;
  /** Further settings of the cooker. */
  [parameter: string]: unknown;
}

export interface RecipeCommand {
  command: string;
  properties?: CommandProperties;
}

export interface RecipeCondition {
  code: string;
  properties?: { condition?: string; timer_id?: string; cooking_func_id?: string };
  is_optional?: boolean;
}

export interface RecipeTag {
  tag_id: string;
  type: string;
  name: string;
  show_filter: 0 | 1;
  cuisine_id?: string;
  meal_id?: string;
  diet_id?: string;
}

export interface RecipeIngredient {
  /** Id of the ingredient's line in the recipe. `ingredient_id` has the same value. */
  ingredient_recipe_id: string;
  ingredient_id: string;
  ingredient_section_id?: string;
  step_id?: string;
  name?: string;
  amount?: string;
  fraction?: string;
  unit?: string;
  unit_abbreviation?: string;
  additional_info: string;
  is_main: 0 | 1;
  /** In grams. If this isn't 0, the user has to weigh the ingredient on the cooker's scale. */
  weight?: number;
  /** Address of a video that shows how to prepare the ingredient. */
  video?: string;
}

export interface RecipeIngredientSection {
  ingredient_section_id: string;
  name?: string;
  ingredients_ids: string[];
}

export interface RecipeStep {
  step_id: string;
  /** Number of the step in the recipe, from 1. */
  step_number?: number;
  recipe_id?: string;
  section_id?: string;
  section_recipe_id?: string;
  description?: string;
  photo?: string;
  video?: string;
  button_text?: string;
  has_timer: 0 | 1;
  smart: 0 | 1;
  actions?: RecipeCommand[];
  steps_actions?: { value: RecipeCommand }[];
  steps_conditions?: { value: RecipeCondition }[];
  stop_actions?: RecipeCommand[];
  /** `ingredient_recipe_id` of each ingredient that the step uses. */
  ingredients: string[];
  created_at?: string;
  updated_at?: string;
}

export interface RecipeSection {
  section_id: string;
  section_recipe_id: string;
  name?: string;
  model_number?: string;
  steps_ids?: string[];
  /** Indexes of the section's steps in the recipe, from 0. */
  steps?: number[];
  sections_recipes_actions?: { value: RecipeCommand }[];
  sections_recipes_conditions?: { value: RecipeCondition }[];
}

interface RecipeHead {
  recipe_id: string;
  name?: string;
  cover_photo?: string;
  cover_video?: string;
  cover_trailer?: string;
  /** In seconds. */
  total_time?: number;
  /** The model number of the appliance that the recipe is written for. */
  device_used?: string;
  difficulty_level?: string;
  appliance?: { appliance_id?: string; name?: string };
  /** Profiles that belong to the recipe. The first is the author's. */
  profiles?: { profile?: Record<string, unknown> }[];
}

/** What a recipe card shows, as the recipes service sends it. */
export interface RecipeSummary extends RecipeHead {
  tags?: { tag_id?: string; tag?: { type?: string; name?: string } }[];
  devices?: { name?: string }[];
}

/** A complete recipe, for its page and for guided cooking. */
export interface Recipe extends RecipeHead {
  description?: string;
  /** In seconds. */
  active_time?: number;
  yield_type?: string;
  yield_number: string | null;
  yield_fraction?: string | null;
  has_precooked_ingredients: 0 | 1;
  cuisines: RecipeTag[];
  tags: RecipeTag[];
  meals: RecipeTag[];
  diets: RecipeTag[];
  howtos: { howto_id: string; name?: string; [field: string]: unknown }[];
  tools: { tool_id?: string; name?: string; photo?: string }[];
  ingredients: RecipeIngredient[];
  ingredient_sections: RecipeIngredientSection[];
  steps: RecipeStep[];
  sections: RecipeSection[];
  devices: { name?: string; model_number?: string; category_id?: string }[];
}

/** One recipe found by the search service. */
export interface RecipeHit {
  _id?: string;
  _source: RecipeSummary;
}
