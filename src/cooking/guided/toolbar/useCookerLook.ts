import { useAppSelector } from '@/state/access/hooks';
import {
  cookingMethodSelector,
  operatingErrorSelector,
  operatingWarningSelector,
  pressureReleaseSelector,
} from '@/state/device/selectors';
import { currentDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { getStatusIcon, shouldDisplaySwitch } from '../page/applianceStage';
import { recipeCookerSelector } from '../page/recipeCooker';

/** What the recipe's cooker does, for the cards that show it. */
export function useCookerLook(recipeId: string) {
  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const operatingState = useAppSelector((state) => recipeCookerSelector(state, { recipeId }));
  const cookingMethod = useAppSelector((state) => cookingMethodSelector(state, { deviceId }));
  const presRelease = useAppSelector((state) => pressureReleaseSelector(state, { deviceId }));
  const operatingWarning = useAppSelector((state) => operatingWarningSelector(state, { deviceId }));
  const operatingError = useAppSelector((state) => operatingErrorSelector(state, { deviceId }));
  const stage = {
    operatingState,
    cookingMethod: cookingMethod === undefined ? undefined : Number(cookingMethod),
  };
  return {
    deviceId,
    ...stage,
    /** The pan heats, or was told to pause. */
    hasSwitch: shouldDisplaySwitch({ ...stage, operatingWarning, operatingError }),
    ...getStatusIcon({ ...stage, presRelease }),
  };
}
