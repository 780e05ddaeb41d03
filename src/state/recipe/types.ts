import type { NotificationCondition } from '@/state/device/cookReports';

/** The cooker's settings come as numbers or as texts of them. */
type NumberOrText = number | string;

/** A level that a recipe offers. Temperatures are in °F. */
export interface RecipeDoneness {
  doneness?: string;
  name?: string;
  /** Its address. */
  image?: string;
  is_chef_pick?: boolean;
  is_usda_approved?: boolean;
  target_temp?: number;
  remove_temp?: number;
  /** How long the cook takes then, in seconds. */
  total_time?: number;
}

/** What commands are set by; each reads its own. Times are in seconds, temperatures in °F. */
export interface CommandProperties {
  /** The cooker's number, or the oven's name for it. */
  cooking_method?: NumberOrText;
  cooking_time?: NumberOrText;
  pres_level?: NumberOrText;
  pres_release?: NumberOrText;
  estimated_build_pressure_time?: NumberOrText;

  /** Of an optional timer. */
  timer_nr?: number;
  /** Which of the timers in a step's text it is; 0 is the main one. */
  inTextTimerIndex?: number;

  /** The names of the readings to keep. */
  probe_data?: string[];
  doneness_list?: RecipeDoneness[];

  notification_category?: NumberOrText;
  description?: string;
  /** Its limits may be formulas: "expr(target_temp - 5)". */
  condition?: NotificationCondition;
  estimated_time?: number;
  /** Where an alert is marked on the probe's dial. */
  percent?: number;
  min_ambient_temp?: number;
  max_ambient_temp?: number;
  /** How long the food rests. */
  timer?: number;

  /** An oven's function; its timers and conditions name it. */
  cooking_func_id?: string;
  target_cavity_temp?: number;
  temp_level?: NumberOrText;
  fan_speed?: NumberOrText;
  rack_position?: NumberOrText;

  timer_id?: string;
  duration?: number;
  /** By how much a press makes a timer longer or shorter. */
  adjustable_time?: number;
  timer_properties?: { auto_start?: boolean; adjustable?: boolean };
  audio_clips?: unknown;

  /** The step that an action of an earlier step belongs to, from 0, when it is caught up on. */
  index?: number;
  /** The cooker takes further numbers. */
  [parameter: string]: unknown;
}

/** A command with its settings, as steps and sections of a recipe carry it. */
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
  /** The line's id within the recipe; `ingredient_id` holds it too. */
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
  /** In grams; other than 0 for what is weighed on the kitchen scale. */
  weight?: number;
  /** The address of a video that shows how it is prepared. */
  video?: string;
}

export interface RecipeIngredientSection {
  ingredient_section_id: string;
  name?: string;
  ingredients_ids: string[];
}

export interface RecipeStep {
  step_id: string;
  /** Counts from 1. */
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
  /** The line ids of the ingredients that the step uses. */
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
  /** Positions in the recipe's steps, from 0. */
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
  /** The first is the author. */
  profiles?: { profile?: Record<string, unknown> }[];
}

/** What a recipe card shows, as the recipes service sends it. */
export interface RecipeSummary extends RecipeHead {
  tags?: { tag_id?: string; tag?: { type?: string; name?: string } }[];
  devices?: { name?: string }[];
}

/** A whole recipe, as its page and the guided cook read it. */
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
