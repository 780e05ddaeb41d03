import { memo } from 'react';
import { View } from 'react-native';
import { useTextGrowth } from '@/ui/design/controls/useTextGrowth';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { getNumRatings } from './counts';

interface Props {
  /** How many people gave one star, two stars and so on. */
  counts: readonly number[];
  /** Of a row. */
  width: number;
}

/** A bar for each number of stars, the most stars first. */
export const StarRatingDistribution = memo(function StarRatingDistribution({ counts, width }: Props) {
  const total = getNumRatings({ counts });
  const styles = useStyles({ width, growth: useTextGrowth() });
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
              // A plain text can't have another name.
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
  // Large labels need some of the bar's room.
  track: {
    width: growth > 1 ? undefined : '85%',
    flex: growth > 1 ? 1 : undefined,
    height: 8,
    borderRadius: 4,
    backgroundColor: colors.bgContent,
  },
  bar: { height: 8, borderRadius: 4, backgroundColor: colors.primary },
}));
