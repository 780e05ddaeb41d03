import type { Condition, RecipeCommand } from './recipeCommands.ts';

export type IngredientLine = [amount: string, unit: string, name: string, remark?: string];

export interface StepSketch {
  /** Text of the step. Empty if the video shows everything. */
  text: string;
  /** Commands for a cooker, a probe or the phone's timer. */
  commands?: RecipeCommand[];
  /** The step's timer, only in oven recipes. When the timer has run out, the oven can alert the user. */
  timer?: RecipeCommand;
  /** Whether the recipe continues automatically when the step's timer has run out. */
  endsItself?: true;
  video?: string;
}

/** A part of a recipe, with steps that belong together. */
export interface PartSketch {
  name: string;
  /** Whether the part needs no appliance. */
  isManual?: true;
  /** Commands for the oven at the start of the part. */
  commands?: RecipeCommand[];
  waitsFor?: Condition;
  /** A plain text is a step without an appliance. */
  steps: (string | StepSketch)[];
}

export interface RecipeSketch {
  /** Id of the recipe, and name of its picture. */
  id: string;
  name: string;
  description?: string;
  appliance: 'cooker' | 'thermometer' | 'oven';
  /** Where the food cooks while a thermometer monitors it. */
  cookedIn?: 'Grill' | 'Oven' | 'Smoker';
  /** Whether the recipe has an older format, without the list of the appliances that it uses. */
  isOld?: true;
  difficulty: 'Easy' | 'Medium' | 'Advanced';
  minutes: number;
  activeMinutes: number;
  portions?: string;
  /** Per portion. All but the calories are in grams. */
  nutrition: [calories: number, protein: number, carbohydrates: number, fat: number];
  tagNames: string[];
  tools: string[];
  /** The ingredients, the main one first. */
  ingredients: IngredientLine[];
  /** Ids of recipes for ingredients that can be made at home. */
  uses?: string[];
  parts: PartSketch[];
}

export const stepsOf = ({ parts }: RecipeSketch): StepSketch[] =>
  parts.flatMap(({ steps }) => steps.map((step) => (typeof step === 'string' ? { text: step } : step)));
