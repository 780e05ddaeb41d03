import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { useAppSelector } from '@/state/access/hooks';
import {
  cookingMethodSelector,
  operatingErrorSelector,
  operatingStateSelector,
  operatingWarningSelector,
  pressureReleaseSelector,
} from '@/state/device/selectors';
import { isRecipeHeardSelector } from '@/state/guidedCooking/heardRecipe';
import { currentDeviceIdSelector, progressIndexSelector } from '@/state/guidedCooking/selectors';
import { coldPanSelector } from '../cooker/stepToSend';
import { getStatusIcon, shouldDisplaySwitch } from '../shared/applianceStage';
import { hasOwnCookSelector } from '../shared/recipeCooker';

const { STOP } = OPERATING_STATE;
const { SEAR_SAUTE } = COOKING_METHOD;

/** What the recipe's cooker does for it, for the cards that show it; nothing while nobody hears the cooker. */
export function useCookerLook(recipeId: string) {
  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const isHeard = useAppSelector((state) => isRecipeHeardSelector(state, { recipeId }));
  const isKnown = useAppSelector((state) => hasOwnCookSelector(state, { recipeId })) && isHeard;
  const coldPan = useAppSelector((state) =>
    coldPanSelector(state, { recipeId, index: progressIndexSelector(state, { recipeId }) }),
  );
  const isCold = coldPan !== -1 && isHeard;
  const reportedState = useAppSelector((state) => operatingStateSelector(state, { deviceId }));
  const cookingMethod = useAppSelector((state) => cookingMethodSelector(state, { deviceId }));
  const presRelease = useAppSelector((state) => pressureReleaseSelector(state, { deviceId }));
  const operatingWarning = useAppSelector((state) => operatingWarningSelector(state, { deviceId }));
  const operatingError = useAppSelector((state) => operatingErrorSelector(state, { deviceId }));
  const reported = {
    operatingState: isKnown ? reportedState : undefined,
    cookingMethod: cookingMethod === undefined ? undefined : Number(cookingMethod),
  };
  // It looks like one that was told to pause.
  const stage = isCold ? { operatingState: STOP, cookingMethod: SEAR_SAUTE } : reported;
  return {
    deviceId,
    ...stage,
    /** The pan heats, or was told to pause. */
    hasSwitch: isCold || (isKnown && shouldDisplaySwitch({ ...stage, operatingWarning, operatingError })),
    /** The step whose searing somebody has stopped for good: the cooker has to be sent it again. */
    coldPan: isCold ? coldPan : undefined,
    ...getStatusIcon({ ...stage, presRelease }),
  };
}
