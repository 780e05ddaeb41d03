/*
 * Shows what a recipe's ratings add up to and lets the user press a row to rate it. The texts and
 * the bars all derive from one list of counts on each render, whereas the user's own stars arrive
 * separately. No state is kept here: a press goes to the parent's callback and is then logged if
 * parameters were given.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { logEvent } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import type { EventParameters } from '@/platform/analytics/types';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { StarRating } from '@/ui/shared/StarRating';
import { getNumRatings, getRatingsWeightedAverage } from './counts';
import { StarRatingDistribution } from './StarRatingDistribution';

interface RecipeRatingsOverviewProps {
  /** Number of ratings with one star, with two stars and so on. Undefined until they have loaded. */
  counts: readonly number[] | undefined;
  /** The user's own rating in stars. */
  userRating?: number;
  onStarRatingPress?: () => void;
  /** Parameters of the analytics event for a press. */
  analytics?: EventParameters;
}

/**
 * Stands in for counts that haven't loaded, so that the helpers get a list in either case. An
 * empty list adds up to 0 ratings and has no average.
 */
const NOT_KNOWN: readonly number[] = [];

export const RecipeRatingsOverview = memo(function RecipeRatingsOverview({
  counts: known,
  userRating,
  onStarRatingPress,
  analytics,
}: RecipeRatingsOverviewProps) {
  const styles = useStyles();
  const { dimensions, spacing } = useTheme();
  const counts = known ?? NOT_KNOWN;
  const ratings = getNumRatings({ counts });
  // For [1, 0, 0, 0, 2] this is (1 + 10) / 3 = 3.67, shown as "3.7 / 5 Stars". The 5 is the length
  // of the list.
  const average = getRatingsWeightedAverage({ counts, roundDecimal: 1 });
  // Loaded counts that are all zero also have no average, and only they may be described as no
  // ratings.
  const none = known ? 'No ratings yet' : '';
  const hint = userRating === undefined ? 'Tap here to rate' : 'Tap here to edit rating';

  function press() {
    onStarRatingPress?.();
    // Without parameters only the event is skipped, as the callback has already run.
    if (!analytics) return;
    // The fixed fields come after the spread, so they win over parameters with the same names.
    logEvent('general.click', {
      ...analytics,
      component_name: ComponentNames.recipe_rating.modal_button,
      component_content: hint,
      feature_code: 'recipe_ratings',
    });
  }
  return (
    <View style={styles.section}>
      <View style={styles.line}>
        <Typography variant="subhead1" color="text">
          {average === undefined ? none : `${average} / ${counts.length} Stars`}
        </Typography>
        {ratings > 0 && (
          <Typography variant="overline" color="primary">
            {`${ratings} Ratings`}
          </Typography>
        )}
      </View>
      <PressableOpacity onPress={press} style={styles.own}>
        <StarRating rating={userRating} starSize="large" />
        <Typography variant="caption" color="text" style={styles.hint}>
          {hint}
        </Typography>
      </PressableOpacity>
      {ratings > 0 && (
        <StarRatingDistribution counts={counts} width={dimensions.deviceWidth - 2 * spacing.sm} />
      )}
    </View>
  );
});

/**
 * The width of the distribution subtracts the section's side padding twice, so change both
 * together.
 */
const useStyles = makeStyles(({ spacing }) => ({
  section: { paddingHorizontal: spacing.sm, gap: spacing.s },
  line: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: spacing.s,
  },
  own: { minHeight: 48, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.sm },
  hint: { flexShrink: 1 },
}));
