import { useAppSelector } from '@/state/access/hooks';
import {
  cookingMethodSelector,
  operatingErrorSelector,
  operatingStateSelector,
  operatingWarningSelector,
  pressureReleaseSelector,
} from '@/state/device/selectors';
import { isRecipeHeardSelector } from '@/state/guidedCooking/heardRecipe';
import { currentDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { getStatusIcon, shouldDisplaySwitch } from '../shared/applianceStage';
import { hasOwnCookSelector } from '../shared/recipeCooker';

/** What the recipe's cooker does for it, for the cards that show it; nothing while nobody hears the cooker. */
export function useCookerLook(recipeId: string) {
  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const isKnown = useAppSelector(
    (state) => hasOwnCookSelector(state, { recipeId }) && isRecipeHeardSelector(state, { recipeId }),
  );
  const reportedState = useAppSelector((state) => operatingStateSelector(state, { deviceId }));
  const cookingMethod = useAppSelector((state) => cookingMethodSelector(state, { deviceId }));
  const presRelease = useAppSelector((state) => pressureReleaseSelector(state, { deviceId }));
  const operatingWarning = useAppSelector((state) => operatingWarningSelector(state, { deviceId }));
  const operatingError = useAppSelector((state) => operatingErrorSelector(state, { deviceId }));
  const stage = {
    operatingState: isKnown ? reportedState : undefined,
    cookingMethod: cookingMethod === undefined ? undefined : Number(cookingMethod),
  };
  return {
    deviceId,
    ...stage,
    /** The pan heats, or was told to pause. */
    hasSwitch: isKnown && shouldDisplaySwitch({ ...stage, operatingWarning, operatingError }),
    ...getStatusIcon({ ...stage, presRelease }),
  };
}
