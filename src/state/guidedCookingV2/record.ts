import type { CookProcess } from '@/state/process/types';
import type { GuidedCookingV2Device, GuidedCookingV2Timer } from './types';

/** Marks the cooks of this player: others, which know recipes by their ids, leave them alone. */
export const DOCUMENT_ENGINE = 'v2';

/**
 * What remains of a recipe when the app is closed. It has a `deviceId` only while an appliance cooks for it, by that
 * appliance's own word: one that is just linked is free for others.
 */
export interface DocumentRecord extends CookProcess {
  recipeKey?: string;
  linkedDevice?: GuidedCookingV2Device;
  /** Who was told to cook for it and hasn't answered: it may have begun. */
  toldDeviceId?: string;
  /** Those that were begun. */
  timers?: GuidedCookingV2Timer[];
}

export const isDocumentRecord = (process: CookProcess | undefined): process is DocumentRecord =>
  process?.engine === DOCUMENT_ENGINE;
