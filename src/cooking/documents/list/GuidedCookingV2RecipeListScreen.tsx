import { useIsFocused } from '@react-navigation/native';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { readRecipe } from '@/state/guidedCookingV2/readRecipe';
import { selectCustomRecipes, selectCustomRecipesWithIds } from '@/state/guidedCookingV2/selectors';
import { getTotalSteps } from '@/state/guidedCookingV2/steps';
import { Button } from '@/ui/design/controls/Button';
import { ListCard, ListCardPresets } from '@/ui/design/controls/listCard/ListCard';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { DoublePressShield } from '@/ui/shared/DoublePressShield';
import { SwipeActionRow } from '@/ui/shared/lists/SwipeActionRow';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { sampleRecipes } from '../samples/sampleRecipes';

function RecipeRow({ recipe }: { recipe: object }) {
  const { t } = useTranslation('screens', { keyPrefix: 'guidedCookingV2RecipeList' });
  const { navigate } = useAppNavigation();
  const read = readRecipe(recipe);
  const { name, totalTime = '' } = read;
  const duration = totalTime.replace('PT', '').toLowerCase() || t('notAvailable');
  return (
    <ListCard
      title={name}
      subtitle={`${getTotalSteps(read)} ${t('steps')} • ${duration}`}
      rightIcon={ListCardPresets.Arrow}
      onPress={() => navigate(SCREENS.GUIDED_COOKING_V2, { recipe })}
    />
  );
}

/** The recipe documents that can be cooked: the person's own, and the samples. */
export function GuidedCookingV2RecipeListScreen() {
  const { t } = useTranslation('screens', { keyPrefix: 'guidedCookingV2RecipeList' });
  const styles = useStyles();
  const { navigate } = useAppNavigation();
  const { removeCustomRecipe } = useSliceActions('GuidedCookingV2');
  const ownRecipes = useAppSelector(selectCustomRecipesWithIds);
  const documents = useAppSelector(selectCustomRecipes);
  const isFocused = useIsFocused();

  return (
    <ViewWrapper navBar={<NavBar title={t('title')} leftComponent="backButton" />}>
      <View style={styles.section}>
        <Typography role="heading" aria-level={2} variant="title2">
          {t('generateRecipe')}
        </Typography>
        <Typography variant="subheadline" color="textSecondary">
          {t('generateRecipeDescription')}
        </Typography>
        <Button variant="primary" onPress={() => navigate(SCREENS.RECIPE_AGENT)}>
          {t('openRecipeAgent')}
        </Button>
      </View>
      {ownRecipes.length > 0 && (
        <View style={styles.section}>
          <Typography role="heading" aria-level={2} variant="title2">
            {t('yourRecipes')}
          </Typography>
          <Typography variant="subheadline" color="textSecondary">
            {t('swipeToDelete')}
          </Typography>
          {ownRecipes.map(({ recipeId, recipe }) => (
            <SwipeActionRow
              key={recipeId}
              isCard={true}
              rightActions={[
                {
                  icon: 'delete',
                  color: 'textDestructionPrimary',
                  label: `Delete ${recipe.name}`,
                  onPress: () => removeCustomRecipe({ recipeId }),
                },
              ]}
            >
              <RecipeRow recipe={documents[recipeId]?.recipe ?? recipe} />
            </SwipeActionRow>
          ))}
        </View>
      )}
      <View style={styles.section}>
        <Typography role="heading" aria-level={2} variant="title2">
          {t('sampleRecipes')}
        </Typography>
        {sampleRecipes.map((recipe) => (
          <RecipeRow key={readRecipe(recipe).name} recipe={recipe} />
        ))}
      </View>
      {/* Whoever presses twice to save a recipe in the assistant would start one here. */}
      {isFocused && <DoublePressShield />}
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  section: { gap: spacing.s, paddingVertical: spacing.sm },
}));
