import { memo } from 'react';
import { View } from 'react-native';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { getHitSlop } from '@/ui/design/tokens/touch';

const sizes = { small: 16, large: 24, xlarge: 40 } as const;
const STARS = [1, 2, 3, 4, 5];

export const formatStarCount = (count: number) => `${count} ${count === 1 ? 'star' : 'stars'}`;

interface StarRatingProps {
  /** Number of filled stars. */
  rating?: number;
  starSize?: keyof typeof sizes;
  /** Gives the stars an accessibility name with the rating. Needed if no text beside them contains the rating. */
  hasAccessibilityName?: boolean;
  /** Called with the number of stars that the user has chosen. Without this function, the rating can't be changed. */
  onRatingChange?: (stars: number) => void;
}

/** A rating of up to five stars. */
export const StarRating = memo(function StarRating({
  rating = 0,
  starSize = 'small',
  hasAccessibilityName = false,
  onRatingChange,
}: StarRatingProps) {
  const size = sizes[starSize];
  const styles = useStyles({ size });
  const isChoice = Boolean(onRatingChange);
  return (
    <View
      {...(isChoice && { role: 'radiogroup', 'aria-label': 'Stars' })}
      {...(hasAccessibilityName && { role: 'img', accessible: true, 'aria-label': formatStarCount(rating) })}
      aria-hidden={!isChoice && !hasAccessibilityName}
      style={styles.row}
    >
      {STARS.map((stars) => (
        <PressableBox
          key={stars}
          {...(isChoice && {
            role: 'radio',
            'aria-checked': stars === rating,
            'aria-label': formatStarCount(stars),
            hitSlop: { top: getHitSlop(size), bottom: getHitSlop(size) },
          })}
          onPress={onRatingChange && (() => onRatingChange(stars))}
        >
          <DeprecatedIcon
            name={stars <= rating ? 'ratingsStar' : 'ratingsStarOff'}
            size={size}
            color={stars <= rating ? 'primary' : 'lowEmphasis'}
          />
        </PressableBox>
      ))}
    </View>
  );
});

const useStyles = makeStyles((_theme, { size }: { size: number }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: size / 4 },
}));
