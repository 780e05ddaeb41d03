/*
 * Chooses between two sources of text for a cooker's stage: the disconnected texts while the
 * recipe has no connection, otherwise texts built from the cooking method, the pressure level and
 * the stage's state.
 */
import { useAppSelector } from '@/state/access/hooks';
import { cookingMethodSelector, presLevelSelector } from '@/state/device/selectors';
import { displayActiveTimerSelector } from '@/state/globalTimer/selectors';
import { isRecipeConnectedSelector } from '@/state/guidedCooking/recipeConnection';
import { currentDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { getMagicStackContent } from './applianceStage';
import type { CarouselItem } from './carouselItems';
import { useDisconnectedTexts } from './DisconnectedAppliance';

/** Returns texts about what the recipe's cooker is doing for a step, or that it is disconnected. */
export function useStageTexts(step: CarouselItem, recipeId: string) {
  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const cookingMethod = useAppSelector((state) => cookingMethodSelector(state, { deviceId }));
  const presLevel = useAppSelector((state) => presLevelSelector(state, { deviceId }));
  // The state comes from the recipe's timer, not from the cooker's own operating state, and is 0
  // while there is no such timer.
  const operatingState = useAppSelector(
    (state) => displayActiveTimerSelector(state, { recipeId, index: 0 })?.multiStep ?? 0,
  );
  const isConnected = useAppSelector((state) => isRecipeConnectedSelector(state, { recipeId }));
  // Called even when the result isn't used, because React needs the same hooks in the same order
  // on each render. It has to stay above the early return.
  const disconnectedTexts = useDisconnectedTexts(deviceId);
  if (!isConnected) return disconnectedTexts;
  return getMagicStackContent({ step, cookingMethod: Number(cookingMethod), presLevel, operatingState });
}
