/*
 * Shows the first recipe of a section as a video card and reports to analytics when it becomes
 * visible and how long it was played. The outer component unpacks the section and renders nothing
 * without a recipe; the inner one holds the hooks and connects the card to navigation, analytics
 * and the recipe's drawer. Both analytics calls and the navigation carry the section's type and
 * title, so that they can be matched to the same place.
 */
import { memo, useState } from 'react';
import { View } from 'react-native';
import { getDeviceName } from '@/base/catalogue/appliances';
import { secondsToTimeText } from '@/base/time/durations';
import { resizedImageUrl } from '@/cloud/graphql/media/images';
import { getVideoUrl } from '@/cloud/graphql/media/videos';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logEvent, logImpression } from '@/platform/analytics';
import { getScreenContextForRecipesHomeBasedOnDeviceUsed } from '@/platform/analytics/screenContext';
import { useNavigateToOverview } from '@/state/hooks/useNavigateToOverview';
import { useNetworkInfo } from '@/state/network/useNetworkInfo';
import type { RecipeSummary } from '@/state/recipe/types';
import type { RecipesHomeSection } from '@/state/recipesHome/types';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { Header } from '@/ui/shared/screen/Header';
import { DeprecatedTag } from '@/ui/shared/tag/DeprecatedTag';
import { FeaturedVideoCard } from '@/ui/shared/video/FeaturedVideoCard';
import { MINIMUM_VIDEO_VIEWED_DURATION_PLAYED } from '@/ui/shared/video/useVideoAnalytics';

interface Props {
  componentType: RecipesHomeSection;
  onMorePress: (recipe: RecipeSummary) => void;
  /** Whether the list is scrolling. The video neither starts nor stops during that time. */
  scrolling: boolean;
}

/** Shows one recipe with its video. */
export const RecipesHomeFeaturedCard = memo(function RecipesHomeFeaturedCard({
  componentType: { data = [], title = '', type = '' },
  ...rest
}: Props) {
  // Takes only the first entry and ignores the others. With empty data, recipe is undefined and
  // neither the header nor the card appears.
  const [recipe] = data as RecipeSummary[];
  return (
    recipe && (
      <>
        <Header type="primary" title={title} backColor="bgMain" />
        <FeaturedRecipe {...rest} {...{ recipe, title, type }} />
      </>
    )
  );
});

interface FeaturedRecipeProps extends Omit<Props, 'componentType'> {
  recipe: RecipeSummary;
  title: string;
  type: string;
}

/**
 * Mounted only when there is a recipe, so its hooks needn't handle a missing one, and its initial
 * state is taken when the card really appears.
 */
function FeaturedRecipe({ recipe, title, type, scrolling, onMorePress }: FeaturedRecipeProps) {
  // The defaults cover absent fields. A total time of 0 also means that the card gets no footer.
  const {
    recipe_id: id = '',
    name = '',
    device_used: modelNumber = '',
    total_time: totalTime = 0,
    cover_photo: imageUrl,
  } = recipe;
  const { isCellular } = useNetworkInfo();
  const { isFocused } = useAppNavigation();
  // Read once on mounting: a card created while the screen is out of focus starts paused. The
  // value doesn't follow later changes of focus.
  const [isPausedAtFirst] = useState(() => !isFocused());
  const navigateToOverview = useNavigateToOverview();
  // Shared by the impression and the play event. Here the section's type is sent as section_name,
  // because the play event uses the name type for the kind of video.
  const place = {
    screen_context: getScreenContextForRecipesHomeBasedOnDeviceUsed(modelNumber),
    section_name: type,
    section_content: title,
  };

  const logTrailerImpression = () =>
    logImpression(
      SCREENS.RECIPES_HOME,
      {
        ...place,
        component_name: 'recipe_trailer',
        component_content: name,
        component_content_id: id,
        feature_code: 'guided_cooking',
        model_number: modelNumber,
      },
      'aws-pinpoint-only',
    );
  function logTrailerPlay({ duration, durationPlayed }: { duration: number; durationPlayed: number }) {
    // Drops short plays. One that lasts exactly the minimum isn't reported either.
    if (durationPlayed <= MINIMUM_VIDEO_VIEWED_DURATION_PLAYED) return;
    logEvent('video.viewed', {
      ...place,
      type: 'recipe_trailer',
      id,
      name,
      screen_name: SCREENS.RECIPES_HOME,
      feature_code: 'recipes',
      duration,
      duration_played: durationPlayed,
    });
  }
  // The trailer comes before the cover video, and an empty trailer address counts as missing. On a
  // cellular connection the video is requested in 480 instead of 720, to use less data.
  return (
    <View style={{ marginBottom: 16 }}>
      <FeaturedVideoCard
        coverVideo={{
          uri: getVideoUrl({
            url: recipe.cover_trailer || recipe.cover_video,
            resolution: isCellular ? 480 : 720,
          }),
        }}
        coverImage={{ uri: resizedImageUrl({ imageUrl }) }}
        title={name}
        subtitle={getDeviceName(modelNumber)}
        profile={recipe.profiles?.[0]?.profile}
        paused={isPausedAtFirst}
        scrolling={scrolling}
        footer={totalTime ? <Footer appliance={recipe.appliance?.name} totalTime={totalTime} /> : undefined}
        onPress={() =>
          navigateToOverview({
            screenName: SCREENS.RECIPES_HOME,
            sectionName: type,
            sectionContent: title,
            recipeId: id,
            recipeName: name,
            componentName: 'recipe_trailer',
            recipeDeviceUsed: modelNumber,
          })
        }
        onMorePress={() => onMorePress(recipe)}
        onVisible={logTrailerImpression}
        afterPlay={logTrailerPlay}
      />
    </View>
  );
}

/**
 * The first View is rendered even without an appliance. With the time as the only child,
 * space-between would put it at the left edge instead of the right.
 */
function Footer({ appliance, totalTime }: { appliance?: string; totalTime: number }) {
  const styles = useStyles();
  return (
    <View style={styles.footer}>
      <View>{appliance ? <DeprecatedTag color="lowEmphasis">{appliance}</DeprecatedTag> : null}</View>
      <View style={styles.time}>
        <DeprecatedIcon name="time" size={16} color="text" />
        <Typography variant="caption" color="text" style={styles.timeText}>
          {secondsToTimeText(totalTime)}
        </Typography>
      </View>
    </View>
  );
}

/**
 * Children don't shrink by default in React Native. Both the time row and its text need
 * flexShrink, so that a long or enlarged text wraps instead of running over the edge.
 */
const useStyles = makeStyles(({ spacing }) => ({
  footer: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: spacing.s },
  time: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  timeText: { flexShrink: 1, textTransform: 'capitalize' },
}));
