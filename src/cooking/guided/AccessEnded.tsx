import { DeviceModelCategoryMap } from '@/base/catalogue/appliances';
import { getShortCode } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import {
  connectedDeviceSelector,
  guidedCookingDeviceSelector,
  isRecipeFinishedSelector,
} from '@/state/guidedCooking/selectors';
import type { RootState } from '@/state/slices';
import { Typography } from '@/ui/design/theme/Typography';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { useForegroundRecipe } from './page/useGuidedPage';

interface ForRecipe {
  recipeId: string;
}

/** The appliance that cooks the recipe isn't the user's to use any more: its owner has taken the share back. */
export const hasAccessEndedSelector = (state: RootState, props: ForRecipe): boolean =>
  !!connectedDeviceSelector(state, props)?.deviceId &&
  !guidedCookingDeviceSelector(state, props) &&
  !isRecipeFinishedSelector(state, props);

/** In place of a recipe's steps, none of which could be cooked. */
export function AccessEnded({ recipeId }: ForRecipe) {
  const { t } = useTranslation('screens', { keyPrefix: 'guidedCooking.accessEnded' });
  const { deleteGuidedSession } = useSliceActions('GuidedCooking');
  const model = useAppSelector((state) => connectedDeviceSelector(state, { recipeId })?.deviceType);
  useForegroundRecipe(recipeId);
  const shortCode = getShortCode(DeviceModelCategoryMap[model ?? '']);
  return (
    <ViewWrapper
      title={{ label: t('title'), color: 'textPrimary' }}
      footer={[
        {
          children: t('button'),
          size: 'large',
          color: 'textPrimary',
          onPress: () => deleteGuidedSession({ recipeId }),
        },
      ]}
    >
      <Typography variant="body" color="text">
        {t('body', { shortCode })}
      </Typography>
    </ViewWrapper>
  );
}
