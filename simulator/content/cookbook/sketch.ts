import type { Condition, Order } from './orders.ts';

export type Line = [amount: string, unit: string, name: string, remark?: string];

export interface StepSketch {
  /** Empty where the film says it all. */
  text: string;
  /** What a cooker, a probe or the phone's timer does in this step. */
  orders?: Order[];
  /** An oven recipe's timer, with an alert of the oven where it has one. */
  timer?: Order;
  /** The step is over when its timer is. */
  endsItself?: true;
  film?: string;
}

/** Steps that belong together. */
export interface PartSketch {
  name: string;
  /** Nothing is needed for it but hands. */
  isByHand?: true;
  /** What the oven does when the part begins. */
  orders?: Order[];
  waitsFor?: Condition;
  /** A text alone is a step in which no appliance takes part. */
  steps: (string | StepSketch)[];
}

export interface RecipeSketch {
  /** Also the name of its picture. */
  id: string;
  name: string;
  description?: string;
  appliance: 'cooker' | 'thermometer' | 'oven';
  /** The grill or oven that a thermometer watches. */
  cookedIn?: 'Grill' | 'Oven' | 'Smoker';
  /** Written when recipes named no appliance but the one that they are for. */
  isOld?: true;
  difficulty: 'Easy' | 'Medium' | 'Advanced';
  minutes: number;
  activeMinutes: number;
  portions?: string;
  /** In one portion; all but the first in grams. */
  nutrition: [calories: number, protein: number, carbohydrates: number, fat: number];
  tagNames: string[];
  tools: string[];
  /** The main ingredient first. */
  ingredients: Line[];
  /** What an ingredient that is made at home is made by. */
  uses?: string[];
  parts: PartSketch[];
}

/** All steps, whatever part they belong to. */
export const stepsOf = ({ parts }: RecipeSketch): StepSketch[] =>
  parts.flatMap(({ steps }) => steps.map((step) => (typeof step === 'string' ? { text: step } : step)));
