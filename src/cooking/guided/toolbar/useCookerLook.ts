import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { useAppSelector } from '@/state/access/hooks';
import {
  cookingMethodSelector,
  operatingErrorSelector,
  operatingStateSelector,
  operatingWarningSelector,
  pressureReleaseSelector,
} from '@/state/device/selectors';
import { isRecipeConnectedSelector } from '@/state/guidedCooking/recipeConnection';
import { currentDeviceIdSelector, progressIndexSelector } from '@/state/guidedCooking/selectors';
import { stoppedSearStepSelector } from '../cooker/stepToSend';
import { getStatusIcon, shouldDisplaySwitch } from '../shared/applianceStage';
import { hasRecipeCookSelector } from '../shared/recipeCooker';

const { STOP } = OPERATING_STATE;
const { SEAR_SAUTE } = COOKING_METHOD;

/** Returns what the recipe's cooker is doing, and how cards show it. No state while the cooker is disconnected. */
export function useCookerLook(recipeId: string) {
  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const isConnected = useAppSelector((state) => isRecipeConnectedSelector(state, { recipeId }));
  const isKnown = useAppSelector((state) => hasRecipeCookSelector(state, { recipeId })) && isConnected;
  const coldPan = useAppSelector((state) =>
    stoppedSearStepSelector(state, { recipeId, index: progressIndexSelector(state, { recipeId }) }),
  );
  const isCold = coldPan !== -1 && isConnected;
  const reportedState = useAppSelector((state) => operatingStateSelector(state, { deviceId }));
  const cookingMethod = useAppSelector((state) => cookingMethodSelector(state, { deviceId }));
  const presRelease = useAppSelector((state) => pressureReleaseSelector(state, { deviceId }));
  const operatingWarning = useAppSelector((state) => operatingWarningSelector(state, { deviceId }));
  const operatingError = useAppSelector((state) => operatingErrorSelector(state, { deviceId }));
  const reported = {
    operatingState: isKnown ? reportedState : undefined,
    cookingMethod: cookingMethod === undefined ? undefined : Number(cookingMethod),
  };
  // Show searing that the user has ended like paused searing, so that the user can resume it.
  const stage = isCold ? { operatingState: STOP, cookingMethod: SEAR_SAUTE } : reported;
  return {
    deviceId,
    ...stage,
    /** Whether to show a switch for the pan's heat. True while the pan is heated or the heat is paused. */
    hasSwitch: isCold || (isKnown && shouldDisplaySwitch({ ...stage, operatingWarning, operatingError })),
    /**
     * Index of the searing step that the user has ended. To resume the searing, the step has to be sent to the cooker
     * again.
     */
    coldPan: isCold ? coldPan : undefined,
    ...getStatusIcon({ ...stage, presRelease }),
  };
}
