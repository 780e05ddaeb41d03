import { getAsteriskStringArray } from '@/base/text';
import { useTranslation } from '@/i18n/useTranslation';
import { SpokenNews } from '@/ui/shared/SpokenNews';
import type { CarouselItem } from './carouselItems';
import { useStageTexts } from './useStageTexts';

interface Props {
  /** On the screen. */
  step: CarouselItem;
  recipeId: string;
}

/**
 * Says what there is to do whenever another step comes onto the screen, whether the person or an appliance has moved the recipe
 * on.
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
  return <SpokenNews text={[title, description].filter(Boolean).join('. ')} />;
}
