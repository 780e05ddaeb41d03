/*
 * Lists a recipe's ingredients under a large heading, with a button that moves on to the guided
 * cook. Everything it shows arrives in the route's parameters; nothing is loaded here. The list
 * calls back for two extras, a video and the scale, and both are rendered next to the page wrapper
 * instead of inside it.
 */
import { Suspense, useState } from 'react';
import { View } from 'react-native';
import { IngredientList, useWeighIngredient } from '@/cooking/guided/drawers/IngredientList';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { isAuthenticated } from '@/state/auth/user';
import type { createIngredientSectionList } from '@/state/guidedCooking/ingredients';
import type { Recipe } from '@/state/recipe/types';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { FullScreenVideo } from '@/ui/shared/video/lazyVideos';
import { openGuidedCooking } from './openGuidedCooking';

interface Props {
  route: {
    params: {
      /**
       * Without a recipe the ingredients are still listed, but the button at the bottom does
       * nothing.
       */
      recipe?: Recipe;
      ingredientsSections: ReturnType<typeof createIngredientSectionList>;
      /**
       * A number, so the note below is chosen with a ternary: with && a 0 would end up among the
       * children, and React Native can't render a bare number outside a text.
       */
      hasPrecooked?: 0 | 1;
      analytics?: Record<string, string | undefined>;
    };
  };
}

/** Lists the ingredients to measure and prepare before the first step. */
export function PrepIngredient({ route: { params } }: Props) {
  const { recipe, ingredientsSections, hasPrecooked } = params;
  const styles = useStyles();
  // Whether to make the heading smaller. Its long words don't fit in the largest text size.
  const isEnlarged = useHasLargeTexts();
  const { replace } = useAppNavigation();
  // Holds the video that plays over the page. Undefined means none, and closing sets it back to
  // that, which unmounts the player.
  const [video, setVideo] = useState<string>();
  // The two results belong together: weigh goes to the list as its scale handler, and picker has
  // to be rendered by this screen. A missing appliance is passed as an empty string.
  const { weigh, picker } = useWeighIngredient({
    deviceType: recipe?.device_used ?? '',
    context: 'ingredient_list_before_gc',
  });
  // Gives each section a key, falling back to its position when it has no id: two sections without
  // ids get 0 and 1. The spread makes copies, so the objects in the route's parameters stay
  // unchanged.
  const sections = ingredientsSections.map((section, index) => ({
    ...section,
    key: section.ingredient_section_id ?? index,
  }));

  // Ends without doing anything if the user isn't signed in or the recipe is missing.
  function begin() {
    // Replace this screen with the cook, so that the user goes back from there to the recipe.
    if (recipe && isAuthenticated()) openGuidedCooking(recipe, { open: replace });
  }
  return (
    <>
      <ViewWrapper
        navBar={<NavBar leftComponent="backButton" hasBorderBottom={false} />}
        isScrollable={false}
        hasPaddingForChildren={false}
        footer={[{ children: 'DONE PREPPING', color: 'neutral', onPress: begin }]}
      >
        <IngredientList
          sectionData={sections}
          color="bgMain"
          handleVideoOnPress={setVideo}
          onPressScale={weigh}
          header={
            <View style={styles.head}>
              <Typography role="heading" aria-level={1} variant={isEnlarged ? 'h3' : 'h1'} color="text">
                {'PREPARE\nYOUR\nINGREDIENTS'}
              </Typography>
              <Typography variant="subhead1" color="text" style={styles.subtitle}>
                Measure and prep ahead for a smooth cooking experience.
              </Typography>
              {hasPrecooked ? (
                <Typography variant="caption" color="error">
                  *This recipe requires cooking a separate side dish
                </Typography>
              ) : null}
            </View>
          }
        />
      </ViewWrapper>
      {picker}
      {video && (
        <Suspense>
          <FullScreenVideo isOpen={true} source={{ uri: video }} onClose={() => setVideo(undefined)} />
        </Suspense>
      )}
    </>
  );
}

const useStyles = makeStyles(({ deviceInfo, dimensions, spacing }) => ({
  head: {
    gap: spacing.s,
    paddingBottom: spacing.sm,
    paddingHorizontal: deviceInfo.isSmallMobile ? spacing.m : spacing.sm,
  },
  subtitle: { maxWidth: dimensions.scaledWidth(253) },
}));
