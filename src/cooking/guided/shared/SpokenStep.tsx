import { getAsteriskStringArray } from '@/base/text';
import { useTranslation } from '@/i18n/useTranslation';
import { SpokenChange } from '@/ui/shared/SpokenChange';
import type { CarouselItem } from './carouselItems';
import { useStageTexts } from './useStageTexts';

interface Props {
  step: CarouselItem;
  recipeId: string;
}

/**
 * Lets screen readers announce each new step on the screen, whether the user or an appliance has advanced the recipe.
 */
export function SpokenStep({ step, recipeId }: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'guidedCookingBottomContent' });
  const stage = useStageTexts(step, recipeId);
  const { title, description } = step.hasMagicStack
    ? stage
    : {
        title: t('title', { step: step.step_number }),
        description: getAsteriskStringArray(step.description ?? '').join(''),
      };
  return <SpokenChange text={[title, description].filter(Boolean).join('. ')} />;
}
