import { smartToafTypes } from '@/base/catalogue/appliances';
import { useAppSelector } from '@/state/access/hooks';
import { hasAccessEndedSelector } from '@/state/guidedCooking/selectors';
import { AccessEnded } from './AccessEnded';
import { GuidedCookingPage } from './cooker/GuidedCookingPage';
import type { GuidedCookingRoute } from './guidedCookingRoute';
import { GuidedCooking as OvenGuidedCooking } from './oven/GuidedCooking';

/** Page of a guided recipe, for the kind of appliance that the recipe needs. */
export function GuidedCooking({ route }: { route: GuidedCookingRoute }) {
  const { recipe_id: recipeId = '', device_used: model = '' } = route.params?.recipe ?? {};
  const hasAccessEnded = useAppSelector((state) => hasAccessEndedSelector(state, { recipeId }));
  if (hasAccessEnded) return <AccessEnded recipeId={recipeId} />;
  return smartToafTypes.includes(model) ? (
    <OvenGuidedCooking route={route} />
  ) : (
    <GuidedCookingPage route={route} />
  );
}
