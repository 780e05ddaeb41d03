import { getAsteriskStringArray } from '@/base/text';
import { useTranslation } from '@/i18n/useTranslation';
import type { RecipeStep } from '@/state/recipe/types';
import { Typography } from '@/ui/design/theme/Typography';
import { getCookTimeText } from './stepTimes';

/** Title, description and cooking time of a step. Text between asterisks is highlighted. */
export function StepTexts({ step }: { step: RecipeStep }) {
  const { t } = useTranslation('components', { keyPrefix: 'guidedCookingBottomContent' });
  const cookTime = getCookTimeText({ step });
  return (
    <>
      <Typography variant="h6" role="heading">
        {t('title', { step: step.step_number })}
      </Typography>
      {!!step.description && (
        <Typography variant="body2">
          {getAsteriskStringArray(step.description).map((piece, position) =>
            position % 2 === 0 ? (
              piece
            ) : (
              // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of a text are identified by their position
              <Typography key={position} variant="body2" mode="bold" color="primary">
                {piece}
              </Typography>
            ),
          )}
        </Typography>
      )}
      {!!cookTime && <Typography variant="body2">{t('cookTime', { cookTime })}</Typography>}
    </>
  );
}
