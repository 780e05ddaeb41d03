import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import type { RootState } from '@/state/slices';
import { Typography } from '@/ui/design/theme/Typography';
import { SpokenStatus } from '@/ui/shared/SpokenStatus';
import { recipeCookerSelector } from './recipeCooker';

interface ForRecipe {
  recipeId: string;
}

/** Whether the cooker has the recipe's cook, and waits for its key. */
export const isKeyAwaitedSelector = (state: RootState, recipe: ForRecipe): boolean =>
  recipeCookerSelector(state, recipe) === OPERATING_STATE.PENDING_COOKING;

/** Sends somebody to the recipe's cooker, which begins nothing before its key is pressed. */
export function KeyRequest({ recipeId }: ForRecipe) {
  const { t } = useTranslation('portal', { keyPrefix: 'setDeviceModal' });
  const isAsked = useAppSelector((state) => isKeyAwaitedSelector(state, { recipeId }));
  const text = isAsked ? t('title') : undefined;
  return (
    <SpokenStatus text={text}>
      {text && (
        <Typography variant="h6" textAlign="center" style={{ textTransform: 'uppercase' }}>
          {text}
        </Typography>
      )}
    </SpokenStatus>
  );
}
