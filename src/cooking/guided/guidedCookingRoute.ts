import type { Recipe } from '@/state/recipe/types';

export interface GuidedCookingRoute {
  params?: {
    recipe?: Recipe;
    /** Whether the user wants to start at a later step. */
    jumpStart?: boolean;
    stepIndex?: number;
    analytics?: Record<string, string | undefined>;
  };
}
