import type { CookOutcome } from '@/state/process/cookOutcome';
import type { CookProcess } from '@/state/process/types';
import type { GuidedCookingV2Device, GuidedCookingV2Timer } from './types';

/**
 * Value of `engine` in the cooks of recipe documents, including cooks that continue on appliances after their recipe
 * has ended. The code for recipes with ids (`guidedCooking`) ignores these cooks.
 */
export const DOCUMENT_ENGINE = 'v2';

/**
 * What is stored of a recipe document, so that the recipe continues after a restart of the app. `deviceId` is only set
 * while an appliance reports that it is cooking for the recipe, because an appliance that is only linked can be used
 * for other cooks.
 */
export interface DocumentCook extends CookProcess {
  recipeKey?: string;
  /** Number of the step whose cook was last sent to the appliance. */
  cookStepNumber?: number;
  /** Outcome of the cook that was last sent to the appliance. */
  cookFate?: CookOutcome;
  /** Number of the first step that no longer needs the cook that was last sent. */
  cookEndNumber?: number;
  /** The step whose cook was interrupted, and the cooking time that is left, in seconds. */
  interrupted?: { stepNumber: number; leftSec: number };
  /**
   * Id of the oven's last aborted cook, if the recipe has already handled that. The oven continues to report the
   * aborted cook for minutes.
   */
  brokenRunId?: string;
  linkedDevice?: GuidedCookingV2Device;
  timers?: GuidedCookingV2Timer[];
}

export const isDocumentCook = (process: CookProcess | undefined): process is DocumentCook =>
  process?.engine === DOCUMENT_ENGINE;
