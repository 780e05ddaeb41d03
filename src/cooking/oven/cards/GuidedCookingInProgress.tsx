import { memo } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { recipeNameSelector } from '@/state/guidedCooking/selectors';
import { Button } from '@/ui/design/controls/Button';
import { useTitleGrowth } from '@/ui/design/controls/useTitleGrowth';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { getCardFrame } from '@/ui/shared/cards/cardFrame';

/** Stands in place of an oven's cook that belongs to a recipe, and leads there. */
export const GuidedCookingInProgress = memo(function GuidedCookingInProgress({
  recipeId,
}: {
  recipeId: string | undefined;
}) {
  const { t } = useTranslation('components', { keyPrefix: 'guidedCookingInProgress' });
  const { pushRecipe } = useSliceActions('GuidedCooking');
  const name = useAppSelector((state) => recipeNameSelector(state, { recipeId }));
  const styles = useStyles();
  return (
    <View style={styles.card}>
      <View style={styles.texts}>
        <Typography
          variant="largeTitle"
          mode="bold"
          textAlign="center"
          maxFontSizeMultiplier={useTitleGrowth(name ?? '')}
        >
          {name}
        </Typography>
        <Typography variant="headline" color="textSecondary" textAlign="center">
          {t('description')}
        </Typography>
      </View>
      <Button
        variant="primary"
        size="large"
        disabled={!recipeId}
        onPress={() => recipeId && pushRecipe({ recipeId, showSnackBar: false })}
      >
        {t('button')}
      </Button>
    </View>
  );
});

const useStyles = makeStyles((theme) => ({
  card: {
    ...getCardFrame(theme, 'surfacePrimaryCard'),
    flex: 1,
    maxHeight: 595,
  },
  texts: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: theme.spacing.s },
}));
