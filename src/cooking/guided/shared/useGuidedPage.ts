import { useEffect } from 'react';
import { useLiveReports } from '@/cooking/thermometer/page/useLiveReports';
import { useAwake } from '@/navigation/useAwake';
import { createKeepAwake } from '@/platform/keepAwake';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { currentDeviceIdSelector, guidedIdSelector } from '@/state/guidedCooking/selectors';
import { processInSessionSelector } from '@/state/guidedCooking/thermometerSelectors';

const keepAwake = createKeepAwake('guidedCooking');

/** Tells everybody which recipe is on the screen, which stays on. */
export function useForegroundRecipe(recipeId: string): void {
  const { setForegroundRecipeId } = useSliceActions('GuidedCooking');
  useAwake(keepAwake);
  useEffect(() => {
    setForegroundRecipeId(recipeId);
    return () => {
      setForegroundRecipeId('');
    };
  }, [recipeId, setForegroundRecipeId]);
}

/** Lets the hub report quickly while somebody looks at what its probe cooks for the recipe. */
export function useGuidedReports(recipeId: string): void {
  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const hasSession = useAppSelector(
    (state) => !!processInSessionSelector(state, { processId: guidedIdSelector(state, { recipeId }) }),
  );
  useLiveReports({ deviceId, hasSession });
}
