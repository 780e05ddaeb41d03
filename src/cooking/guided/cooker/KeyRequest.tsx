import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { byName } from '@/i18n/byName';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import {
  cookingMethodSelector,
  distinctNameSelector,
  operatingWarningSelector,
} from '@/state/device/selectors';
import { currentDeviceIdSelector } from '@/state/guidedCooking/selectors';
import type { RootState } from '@/state/slices';
import { Typography } from '@/ui/design/theme/Typography';
import { SpokenStatus } from '@/ui/shared/SpokenStatus';
import { recipeCookerSelector } from '../shared/recipeCooker';

interface ForRecipe {
  recipeId: string;
}

/**
 * Whether the cooker has the recipe's cook, and waits for its key: before it begins, and after it has stood for want of its lid.
 * A pan whose heat is off has its switch on the page.
 */
export function isKeyAwaitedSelector(state: RootState, recipe: ForRecipe): boolean {
  const operatingState = recipeCookerSelector(state, recipe);
  if (operatingState !== OPERATING_STATE.STOP) return operatingState === OPERATING_STATE.PENDING_COOKING;
  const props = { deviceId: currentDeviceIdSelector(state, recipe) };
  return (
    cookingMethodSelector(state, props) !== COOKING_METHOD.SEAR_SAUTE &&
    !operatingWarningSelector(state, props)
  );
}

/** Sends somebody to the recipe's cooker, which begins nothing before its key is pressed. */
export function KeyRequest({ recipeId }: ForRecipe) {
  const { t } = useTranslation('portal', { keyPrefix: 'setDeviceModal' });
  const isAsked = useAppSelector((state) => isKeyAwaitedSelector(state, { recipeId }));
  const name = useAppSelector((state) =>
    distinctNameSelector(state, { deviceId: currentDeviceIdSelector(state, { recipeId }) }),
  );
  const text = isAsked ? t('title', byName(name)) : undefined;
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
