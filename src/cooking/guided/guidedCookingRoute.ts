import type { Recipe } from '@/state/recipe/types';

export interface GuidedCookingRoute {
  params?: {
    recipe?: Recipe;
    /** Somebody wants to begin at a later step. */
    jumpStart?: boolean;
    /** The step that shows first, from 0. */
    stepIndex?: number;
    analytics?: Record<string, string | undefined>;
  };
}
