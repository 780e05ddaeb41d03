import { smartToafTypes } from '@/base/catalogue/appliances';
import type { GuidedCookingRoute } from './guidedCookingRoute';
import { GuidedCooking as OvenGuidedCooking } from './oven/GuidedCooking';
import { GuidedCookingPage } from './page/GuidedCookingPage';

/** Leads through a recipe, step by step. */
export function GuidedCooking({ route }: { route: GuidedCookingRoute }) {
  const isForOven = smartToafTypes.includes(route.params?.recipe?.device_used ?? '');
  return isForOven ? <OvenGuidedCooking route={route} /> : <GuidedCookingPage route={route} />;
}
