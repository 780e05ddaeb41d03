import { View } from 'react-native';
import { useEndRecipe } from '@/cooking/documents/session/useEndRecipe';
import { PictureBar } from '@/cooking/guided/shared/RecipeBar';
import { useTranslation } from '@/i18n/useTranslation';
import { makeStyles } from '@/ui/design/theme/makeStyles';

/** Over the pages' top: the way back, and the recipe's end. */
export function GCNavBar() {
  const { t } = useTranslation('screens', { keyPrefix: 'guidedCooking' });
  return (
    <View style={useStyles().bar}>
      <PictureBar color="danger" onPress={useEndRecipe()}>
        {t('navigationEndButton')}
      </PictureBar>
    </View>
  );
}

const useStyles = makeStyles(() => ({ bar: { position: 'absolute', zIndex: 1, top: 0, right: 0, left: 0 } }));
