import type { CookFate } from '@/state/process/fate';
import type { CookProcess } from '@/state/process/types';
import type { GuidedCookingV2Device, GuidedCookingV2Timer } from './types';

/**
 * Marks the cooks of this player, and what appliances may cook on for recipes that are over: the other player, which knows
 * recipes by their ids, leaves them alone.
 */
export const DOCUMENT_ENGINE = 'v2';

/**
 * What remains of a recipe when the app is closed. It has a `deviceId` only while an appliance cooks for it, by that
 * appliance's own word: one that is just linked is free for others.
 */
export interface DocumentRecord extends CookProcess {
  recipeKey?: string;
  /** The step for which its appliance was told to cook last. */
  cookStepNumber?: number;
  /** What became of that cook. */
  cookFate?: CookFate;
  /** The first step that can do without that cook. */
  cookEndNumber?: number;
  /** The step whose cook was interrupted, and how many seconds its food still needs in the oven. */
  interrupted?: { stepNumber: number; leftSec: number };
  /** What its oven has broken off last, which the recipe knows. */
  brokenRunId?: string;
  linkedDevice?: GuidedCookingV2Device;
  /** The timers that were begun. */
  timers?: GuidedCookingV2Timer[];
}

export const isDocumentRecord = (process: CookProcess | undefined): process is DocumentRecord =>
  process?.engine === DOCUMENT_ENGINE;
