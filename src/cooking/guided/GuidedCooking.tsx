import type { Recipe } from '@/state/recipe/types';
import { GuidedCookingPage } from './page/GuidedCookingPage';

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

/** Leads through a recipe, step by step. */
export function GuidedCooking({ route }: { route: GuidedCookingRoute }) {
  return <GuidedCookingPage route={route} />;
}
