import { ScrollView, View } from 'react-native';
import { useAppSelector } from '@/state/access/hooks';
import type { RecipeSummary } from '@/state/recipe/types';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { AvatarProfile } from '@/ui/shared/people/ProfileAvatar';
import { Header } from '@/ui/shared/screen/Header';
import { SmallRecipeCard } from '../cards/SmallRecipeCard';
import { useOpenRecipe } from './useOpenRecipe';

export type HandleMorePress = (recipe: RecipeSummary) => void;

const LATER = 'Check back later, as we add new recipes every week';
const hints = {
  withTags: ['Use fewer filters', LATER],
  withText: ['Check spelling', 'Use a broader search term', LATER],
};

const POPULAR_TITLE = 'POPULAR RECIPES';

/** Shown if a search finds nothing. Suggests what to change, and shows popular recipes. */
export function NoRecipesFound({ handleMorePress }: { handleMorePress: HandleMorePress }) {
  const styles = useStyles();
  const hasTags = useAppSelector(({ Search }) => Search.selectedTags.length > 0);
  const popular = useAppSelector(({ Search }) => Search.popularRecipesState?.data) ?? [];
  const openRecipe = useOpenRecipe();
  return (
    <ScrollView>
      <Header type="secondary" title="SORRY, NO RESULTS WERE FOUND" backColor="bgMain" />
      <Header type="tertiary" title="Suggestions" backColor="bgMain" />
      <View style={styles.hints}>
        {hints[hasTags ? 'withTags' : 'withText'].map((hint) => (
          <Typography key={hint} variant="body2" color="text">{`• ${hint}`}</Typography>
        ))}
      </View>
      <Header type="secondary" title={POPULAR_TITLE} backColor="bgMain" />
      <ScrollView
        horizontal={true}
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={styles.cards}
      >
        {popular.map(({ _source: recipe }, index) => (
          <SmallRecipeCard
            key={recipe.recipe_id}
            recipe={recipe}
            profile={recipe.profiles?.[0]?.profile as AvatarProfile | undefined}
            onPress={() =>
              openRecipe(recipe, { index, section_name: 'popular_recipes', section_content: POPULAR_TITLE })
            }
            onMorePress={() => handleMorePress(recipe)}
          />
        ))}
      </ScrollView>
    </ScrollView>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  hints: { maxWidth: '80%', gap: spacing.xs, paddingHorizontal: spacing.sm },
  cards: { gap: spacing.s, paddingHorizontal: spacing.sm, paddingBottom: spacing.m },
}));
