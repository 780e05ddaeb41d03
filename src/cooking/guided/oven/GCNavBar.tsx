import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useOwnDialog } from '@/ui/shared/modal/useOwnDialog';
import { RecipeBar } from '../shared/RecipeBar';
import { useForegroundStep } from '../shared/useForegroundStep';

export function GCNavBar() {
  const { t } = useTranslation('portal', { keyPrefix: 'guidedCooking.endRecipe' });
  const { deleteGuidedSession } = useSliceActions('GuidedCooking');
  const { recipeId } = useForegroundStep();
  const own = useOwnDialog(recipeId);
  const end = () =>
    own(
      modalPortal.show('InfoDrawer', {
        title: t('title'),
        bodyText: t('body'),
        buttons: [
          {
            children: t('button1'),
            variant: 'destructivePrimary',
            closeOnPress: true,
            onPress: () => deleteGuidedSession({ recipeId }),
          },
          { children: t('button2'), variant: 'transparent', closeOnPress: true },
        ],
      }),
    );
  return <RecipeBar onEnd={end} />;
}
