/*
 * Shows the name of a recipe whose cook is running and a button that leads to it. The props decide
 * between two kinds of recipes: one is opened through an action of the `GuidedCooking` slice, the
 * other by navigating to the route of its document.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { getDocumentRoute } from '@/cooking/documents/list/findRecipeDocument';
import { useTranslation } from '@/i18n/useTranslation';
import { navigate } from '@/navigation/navigationService';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { recipeNameSelector } from '@/state/guidedCooking/selectors';
import type { DocumentCook } from '@/state/guidedCookingV2/record';
import { Button } from '@/ui/design/controls/Button';
import { useMaxTitleScale } from '@/ui/design/controls/useMaxTitleScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { getCardFrame } from '@/ui/shared/cards/cardFrame';

/**
 * `recipeId` for recipes of `guidedCooking`. For recipe documents (`guidedCookingV2`), `recipeKey` and the recipe's
 * name instead.
 */
type Props = Pick<DocumentCook, 'recipeId' | 'recipeKey' | 'recipeName'>;

/** Shown instead of a cook that belongs to a recipe. Opens the recipe. */
export const GuidedCookingInProgress = memo(function GuidedCookingInProgress({
  recipeId,
  recipeKey,
  recipeName,
}: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'guidedCookingInProgress' });
  const { pushRecipe } = useSliceActions('GuidedCooking');
  // The name in the store wins. `recipeName` is used when the selector finds none, as for a recipe
  // document, which has no `recipeId`.
  const name = useAppSelector((state) => recipeNameSelector(state, { recipeId })) ?? recipeName;
  const styles = useStyles();
  // If both ids are given, `recipeId` wins. The button is disabled when both are missing, so a
  // press doesn't ask for a route without a key.
  function open() {
    if (recipeId) pushRecipe({ recipeId, showSnackBar: false });
    else navigate(...getDocumentRoute(recipeKey));
  }
  return (
    <View style={styles.card}>
      <View style={styles.texts}>
        <Typography
          variant="largeTitle"
          mode="bold"
          textAlign="center"
          maxFontSizeMultiplier={useMaxTitleScale(name ?? '')}
        >
          {name}
        </Typography>
        <Typography variant="headline" color="textSecondary" textAlign="center">
          {t('description')}
        </Typography>
      </View>
      <Button variant="primary" size="large" disabled={!recipeId && !recipeKey} onPress={open}>
        {t('button')}
      </Button>
    </View>
  );
});

/**
 * The texts take up the card's free height, which keeps the button at the bottom. The card itself
 * stops growing at 595.
 */
const useStyles = makeStyles((theme) => ({
  card: {
    ...getCardFrame(theme, 'surfacePrimaryCard'),
    flex: 1,
    maxHeight: 595,
  },
  texts: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: theme.spacing.s },
}));
