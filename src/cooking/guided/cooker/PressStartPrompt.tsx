/*
 * Decides from the cooker's reported state whether somebody must press its Start button, and shows
 * that request by the cooker's name. The selector is exported because `FinishedView` also needs
 * the answer, to tell a late response from a failed start.
 */
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { getNamedVariantValues } from '@/i18n/getNamedVariantValues';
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
import { recipeCookerStateSelector } from '../shared/recipeCooker';

interface ForRecipe {
  recipeId: string;
}

/**
 * Whether the user has to press the cooker's Start button: to begin the recipe's cook, or to resume it after a problem
 * such as a missing lid. Searing is resumed with the toolbar's switch instead.
 */
export function needsStartPressSelector(state: RootState, recipe: ForRecipe): boolean {
  const operatingState = recipeCookerStateSelector(state, recipe);
  // Outside STOP, only PENDING_COOKING asks for the press; an unknown state doesn't. STOP goes on
  // to the checks below: a method other than searing with warning 0 gives true, while any other
  // warning code gives false.
  if (operatingState !== OPERATING_STATE.STOP) return operatingState === OPERATING_STATE.PENDING_COOKING;
  const props = { deviceId: currentDeviceIdSelector(state, recipe) };
  return (
    cookingMethodSelector(state, props) !== COOKING_METHOD.SEAR_SAUTE &&
    !operatingWarningSelector(state, props)
  );
}

export function PressStartPrompt({ recipeId }: ForRecipe) {
  const { t } = useTranslation('portal', { keyPrefix: 'setDeviceModal' });
  const needsStartPress = useAppSelector((state) => needsStartPressSelector(state, { recipeId }));
  const name = useAppSelector((state) =>
    distinctNameSelector(state, { deviceId: currentDeviceIdSelector(state, { recipeId }) }),
  );
  const text = needsStartPress ? t('title', getNamedVariantValues(name)) : undefined;
  // `SpokenStatus` stays mounted without a text, so a prompt that appears later is a change within
  // an existing element.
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
