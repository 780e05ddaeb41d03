import { useAppSelector } from '@/state/access/hooks';
import { cookingMethodSelector, presLevelSelector } from '@/state/device/selectors';
import { displayActiveTimerSelector } from '@/state/globalTimer/selectors';
import { isRecipeHeardSelector } from '@/state/guidedCooking/heardRecipe';
import { currentDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { getMagicStackContent } from './applianceStage';
import type { CarouselItem } from './carouselItems';
import { useLostTexts } from './LostAppliance';

/** What the recipe's cooker is doing for a step, in words. */
export function useStageTexts(step: CarouselItem, recipeId: string) {
  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const cookingMethod = useAppSelector((state) => cookingMethodSelector(state, { deviceId }));
  const presLevel = useAppSelector((state) => presLevelSelector(state, { deviceId }));
  const operatingState = useAppSelector(
    (state) => displayActiveTimerSelector(state, { recipeId, index: 0 })?.multiStep ?? 0,
  );
  const isHeard = useAppSelector((state) => isRecipeHeardSelector(state, { recipeId }));
  const lostTexts = useLostTexts(deviceId);
  if (!isHeard) return lostTexts;
  return getMagicStackContent({ step, cookingMethod: Number(cookingMethod), presLevel, operatingState });
}
