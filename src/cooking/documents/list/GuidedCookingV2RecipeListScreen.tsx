import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { normalizeRecipe } from '@/state/guidedCookingV2/normalizeRecipe';
import { selectCustomRecipes, selectSavedRecipes } from '@/state/guidedCookingV2/selectors';
import { getTotalSteps } from '@/state/guidedCookingV2/steps';
import { Button } from '@/ui/design/controls/Button';
import { ListCard, ListCardPresets } from '@/ui/design/controls/listCard/ListCard';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { SwipeActionRow } from '@/ui/shared/lists/SwipeActionRow';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { sampleRecipes } from '../samples/sampleRecipes';

function RecipeRow({ recipe }: { recipe: object }) {
  const { t } = useTranslation('screens', { keyPrefix: 'guidedCookingV2RecipeList' });
  const { navigate } = useAppNavigation();
  const read = normalizeRecipe(recipe);
  const { name, totalTime = '' } = read;
  const steps = getTotalSteps(read);
  const duration = totalTime.replace('PT', '').toLowerCase() || t('notAvailable');
  return (
    <ListCard
      title={name}
      subtitle={`${steps} ${t('steps')} • ${duration}`}
      {...(steps > 0 && {
        rightIcon: ListCardPresets.Arrow,
        onPress: () => navigate(SCREENS.GUIDED_COOKING_V2, { recipe }),
      })}
    />
  );
}

/** Lists the recipe documents (recipes in JSON) that can be cooked: the user's own and the samples. */
export function GuidedCookingV2RecipeListScreen() {
  const { t } = useTranslation('screens', { keyPrefix: 'guidedCookingV2RecipeList' });
  const { navigate } = useAppNavigation();
  const { removeCustomRecipe } = useSliceActions('GuidedCookingV2');
  const ownRecipes = useAppSelector(selectSavedRecipes);
  const documents = useAppSelector(selectCustomRecipes);

  return (
    <ViewWrapper navBar={<NavBar title={t('title')} leftComponent="backButton" />}>
      <Section title={t('generateRecipe')} text={t('generateRecipeDescription')}>
        <Button variant="primary" onPress={() => navigate(SCREENS.RECIPE_AGENT)}>
          {t('openRecipeAgent')}
        </Button>
      </Section>
      {ownRecipes.length > 0 && (
        <Section title={t('yourRecipes')} text={t('swipeToDelete')}>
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
        </Section>
      )}
      <Section title={t('sampleRecipes')}>
        {sampleRecipes.map((recipe) => (
          <RecipeRow key={normalizeRecipe(recipe).name} recipe={recipe} />
        ))}
      </Section>
    </ViewWrapper>
  );
}

interface SectionProps {
  title: string;
  text?: string;
  children: ReactNode;
}

function Section({ title, text, children }: SectionProps) {
  return (
    <View style={useStyles().section}>
      <Typography role="heading" aria-level={2} variant="title2">
        {title}
      </Typography>
      {text && (
        <Typography variant="subheadline" color="textSecondary">
          {text}
        </Typography>
      )}
      {children}
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  section: { gap: spacing.s, paddingVertical: spacing.sm },
}));
