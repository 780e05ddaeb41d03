import { memo } from 'react';
import { View } from 'react-native';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { getNumRatings } from './counts';

interface Props {
  /** Number of ratings with one star, with two stars and so on. */
  counts: readonly number[];
  /** Width of a row. */
  width: number;
}

/** Shows a bar for each number of stars, from the most to the fewest. */
export const StarRatingDistribution = memo(function StarRatingDistribution({ counts, width }: Props) {
  const total = getNumRatings({ counts });
  const styles = useStyles({ width, growth: useTextScale() });
  return (
    <View style={styles.rows}>
      {counts.map((_, index) => {
        const stars = counts.length - index;
        const count = counts[stars - 1] ?? 0;
        const share = total && (count * 100) / total;
        return (
          <View key={stars} style={styles.row}>
            <Typography
              testID={`StarLabel ${index}`}
              variant="overline"
              color="lowEmphasis"
              // Without a role, a text can't have an `aria-label`.
              role="img"
              aria-label={`${stars} star: ${Math.round(share)} %`}
            >
              {`${stars} STAR`}
            </Typography>
            <View style={styles.track}>
              <View testID={`RatingBar ${index}`} style={[styles.bar, { width: `${share}%` }]} />
            </View>
          </View>
        );
      })}
    </View>
  );
});

const ROW_HEIGHT = 14;

const useStyles = makeStyles(({ colors, spacing }, { width, growth }: { width: number; growth: number }) => ({
  rows: { gap: spacing.xs, paddingBottom: spacing.xs },
  row: {
    width,
    minHeight: ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing.xs,
  },
  // Make the bar shorter if labels are large, because they need some of its space.
  track: {
    width: growth > 1 ? undefined : '85%',
    flex: growth > 1 ? 1 : undefined,
    height: 8,
    borderRadius: 4,
    // Keep the track visible on the page: it shows how long a full bar is.
    backgroundColor: colors.bgContent,
  },
  bar: { height: 8, borderRadius: 4, backgroundColor: colors.primary },
}));
