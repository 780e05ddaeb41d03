import { View } from 'react-native';
import { useEndRecipe } from '@/cooking/documents/session/useEndRecipe';
import { TransparentNavBar } from '@/cooking/guided/shared/RecipeBar';
import { useTranslation } from '@/i18n/useTranslation';
import { makeStyles } from '@/ui/design/theme/makeStyles';

/** The bar at the top of the pages, with a Back button and a button that ends the recipe. */
export function GCNavBar() {
  const { t } = useTranslation('screens', { keyPrefix: 'guidedCooking' });
  return (
    <View style={useStyles().bar}>
      <TransparentNavBar color="danger" onPress={useEndRecipe()}>
        {t('navigationEndButton')}
      </TransparentNavBar>
    </View>
  );
}

const useStyles = makeStyles(() => ({ bar: { position: 'absolute', zIndex: 1, top: 0, right: 0, left: 0 } }));
