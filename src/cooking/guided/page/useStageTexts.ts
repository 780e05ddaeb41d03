/*
 * Chooses the title and description of a step's stage. While the recipe is heard, they come from
 * `getMagicStackContent`, fed with the appliance's method, pressure level and timer state;
 * otherwise they are the lost-cook texts with the appliance's name.
 */
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { cookingMethodSelector, deviceNameSelector, presLevelSelector } from '@/state/device/selectors';
import { displayActiveTimerSelector } from '@/state/globalTimer/selectors';
import { isRecipeHeardSelector } from '@/state/guidedCooking/heardRecipe';
import { currentDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { getMagicStackContent } from './applianceStage';
import type { CarouselItem } from './carouselItems';

/** What the recipe's cooker is doing for a step, in words. */
export function useStageTexts(step: CarouselItem, recipeId: string) {
  const { t } = useTranslation('common', { keyPrefix: 'lostCook' });
  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const cookingMethod = useAppSelector((state) => cookingMethodSelector(state, { deviceId }));
  const presLevel = useAppSelector((state) => presLevelSelector(state, { deviceId }));
  // Reads the recipe's first timer. Without a timer, the state counts as 0.
  const operatingState = useAppSelector(
    (state) => displayActiveTimerSelector(state, { recipeId, index: 0 })?.multiStep ?? 0,
  );
  const isHeard = useAppSelector((state) => isRecipeHeardSelector(state, { recipeId }));
  // `||` also replaces an empty name, which `??` would keep.
  const deviceName = useAppSelector((state) => deviceNameSelector(state, { deviceId })) || t('appliance');
  // This return has to stay below the hooks, since React needs them in the same order on each
  // render.
  if (!isHeard) return { title: t('title'), description: t('description', { deviceName }) };
  return getMagicStackContent({ step, cookingMethod: Number(cookingMethod), presLevel, operatingState });
}
