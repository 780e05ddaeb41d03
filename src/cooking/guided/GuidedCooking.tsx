import { smartToafTypes } from '@/base/catalogue/appliances';
import type { Recipe } from '@/state/recipe/types';
import { GuidedCooking as OvenGuidedCooking } from './oven/GuidedCooking';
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
  const isForOven = smartToafTypes.includes(route.params?.recipe?.device_used ?? '');
  return isForOven ? <OvenGuidedCooking route={route} /> : <GuidedCookingPage route={route} />;
}
