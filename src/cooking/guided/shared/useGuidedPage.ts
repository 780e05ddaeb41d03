import { useEffect } from 'react';
import { useFastReports } from '@/cooking/thermometer/page/useFastReports';
import { useKeepAwake } from '@/navigation/useKeepAwake';
import { createKeepAwake } from '@/platform/keepAwake';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { currentDeviceIdSelector, guidedIdSelector } from '@/state/guidedCooking/selectors';
import { processInSessionSelector } from '@/state/guidedCooking/thermometerSelectors';

const keepAwake = createKeepAwake('guidedCooking');

/** Stores which recipe's page is open, and keeps the screen on. */
export function useSetForegroundRecipe(recipeId: string): void {
  const { setForegroundRecipeId } = useSliceActions('GuidedCooking');
  useKeepAwake(keepAwake);
  useEffect(() => {
    setForegroundRecipeId(recipeId);
    return () => {
      setForegroundRecipeId('');
    };
  }, [recipeId, setForegroundRecipeId]);
}

/** Makes the hub report more often while the page is open and the recipe's probe is cooking. */
export function useGuidedFastReports(recipeId: string): void {
  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const hasSession = useAppSelector(
    (state) => !!processInSessionSelector(state, { processId: guidedIdSelector(state, { recipeId }) }),
  );
  useFastReports({ deviceId, hasSession });
}
