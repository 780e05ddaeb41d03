import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { deviceStateSelector } from '@/state/device/selectors';
import { currentDeviceIdSelector, guidedIdSelector } from '@/state/guidedCooking/selectors';
import { whoseCook } from '@/state/process/whose';
import type { RootState } from '@/state/slices';
import { Typography } from '@/ui/design/theme/Typography';
import { SpokenStatus } from '@/ui/shared/SpokenStatus';

interface ForRecipe {
  recipeId: string;
}

export function hasOwnCookSelector(state: RootState, { recipeId }: ForRecipe): boolean {
  const deviceId = currentDeviceIdSelector(state, { recipeId });
  return whoseCook(state, { deviceId, guidedId: guidedIdSelector(state, { recipeId }) }) === 'recipe';
}

/** Whether the cooker has the recipe's cook, and waits for its key. */
export function isKeyAwaitedSelector(state: RootState, { recipeId }: ForRecipe): boolean {
  const deviceId = currentDeviceIdSelector(state, { recipeId });
  const { operating_state } = deviceStateSelector(state, { deviceId }) ?? {};
  return operating_state === OPERATING_STATE.PENDING_COOKING && hasOwnCookSelector(state, { recipeId });
}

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
