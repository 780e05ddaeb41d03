/*
 * Shows a page with a short explanation and one button, which deletes the recipe's guided session.
 * The text names the kind of appliance through a short code, derived from the model of the
 * recipe's connected device.
 */
import { DeviceModelCategoryMap } from '@/base/catalogue/appliances';
import { getShortCode } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { connectedDeviceSelector } from '@/state/guidedCooking/selectors';
import { Typography } from '@/ui/design/theme/Typography';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { useSetForegroundRecipe } from './shared/useGuidedPage';

interface ForRecipe {
  recipeId: string;
}

/** Replaces a recipe's steps when the user has lost access to its appliance. */
export function AccessEnded({ recipeId }: ForRecipe) {
  const { t } = useTranslation('screens', { keyPrefix: 'guidedCooking.accessEnded' });
  const { deleteGuidedSession } = useSliceActions('GuidedCooking');
  // Undefined if the recipe has no connected device. The category is then looked up with an empty
  // string, so the page still renders.
  const model = useAppSelector((state) => connectedDeviceSelector(state, { recipeId })?.deviceType);
  useSetForegroundRecipe(recipeId);
  const shortCode = getShortCode(DeviceModelCategoryMap[model ?? '']);
  return (
    <ViewWrapper
      title={{ label: t('title'), color: 'textPrimary' }}
      footer={[
        {
          children: t('button'),
          size: 'large',
          color: 'textPrimary',
          // Removes the session of this recipe only. Nothing here navigates, so what the user sees
          // next depends on how the surrounding page responds to the deletion.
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
